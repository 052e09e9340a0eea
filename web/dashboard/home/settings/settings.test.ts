// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import type { Models } from '@/core/metadata/models'
import { provideServices } from '@/core/services'
import { startCore } from '@/core/test-core'
import { defaultConfig } from '../default-config'
import { listChoices } from './choices'
import { toConfigBody } from './config-body'
import { useSwitches } from './use-switches'

/** Starts the app in an edition, with this configuration of the merchant. */
function start(version: string, models: Models) {
  const core = startCore(() => ({}), { models })
  provideServices({ ...core, theme: { ...core.theme, version } })
}

test('the choices depend on the role, the edition and the merchant', () => {
  const keys = (...question: Parameters<typeof listChoices>) => listChoices(...question).map(({ key }) => key)
  start('qyr', {})
  expect(keys('event', {})).toContain('GRADE_REMIND')
  expect(keys('push', { managerRole: 'SECOND' })).toHaveLength(13)
  start('velmora', { customerGlobalConfig: [{ customerGrade: { isEnable: 'N' } }] })
  expect(keys('event', {})).not.toContain('GRADE_REMIND')
  expect(keys('push', { managerRole: 'MERCHANT' })).toEqual([
    'kpi',
    'todo',
    'profit',
    'invitor',
    'approval',
    'kpi_detail',
    'customer_log_remind',
    'stock',
    'recommender',
  ])
})

test('saving sends all settings, with every kind of push notification as it is shown', () => {
  start('qyr', { merchantConfig: [{ educationalCooperation: 'N' }] })
  const config = {
    ...defaultConfig(),
    userId: 9,
    dashboardComponentOrder: ['kpi', 'event'],
    dashboardVi: { user_month: false },
    push: { enable: true, todo: false, ranking: true },
  }
  const body = toConfigBody(config, { id: 9 })
  expect(body).toMatchObject({ id: 9, dashboardKpi: config.dashboardKpi, dashboardVi: { user_month: false }, optType: 'SAVE' })
  expect([Object.keys(body.push).length, body.push]).toEqual([14, expect.objectContaining({ enable: true, todo: false, stock: true })])
  expect(body.userConfigDashboards.filter(({ isEnable }) => isEnable === 'Y').map(({ module }) => module)).toEqual(['kpi', 'event'])
})

test('saving a switch keeps what the user has changed on another device', async () => {
  let stored: object = { ...defaultConfig(), userId: 9 }
  const core = startCore(
    ({ method, path, body }) => {
      if (method === 'POST') stored = { ...body, userId: 9 }
      return { body: { code: 'SUCCESS', content: path.endsWith('user_config') ? [stored] : null } }
    },
    { models: { merchantConfig: [{ educationalCooperation: 'N' }] } },
  )
  provideServices(core)
  const { draft, loadConfig, save } = effectScope().run(() => useSwitches({ type: 'kpi', user: { id: 9 } }, () => undefined))!
  await loadConfig()
  draft.value.customerCount = false
  stored = { ...stored, dashboardKpi: { ...defaultConfig().dashboardKpi, card: false } }
  await save()
  expect(stored).toMatchObject({ dashboardKpi: { card: false, customerCount: false, consume: true } })
})
