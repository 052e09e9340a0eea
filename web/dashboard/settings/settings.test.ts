// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { Models } from '@/core/metadata/models'
import { provideServices } from '@/core/services'
import { startCore } from '@/core/test-core'
import { defaultConfig } from '../user-config'
import { listChoices } from './choices'
import { toBody } from './config-body'

function start(version: string, models: Models) {
  const core = startCore(() => ({}), { models })
  provideServices({ ...core, theme: { ...core.theme, version } })
}

test('what is offered depends on who she is and what the merchant uses', () => {
  const keys = (...question: Parameters<typeof listChoices>) => listChoices(...question).map(({ key }) => key)
  start('qyr', {})
  expect(keys('event', {})).toContain('GRADE_REMIND')
  expect(keys('push', { managerRole: 'SECOND' })).toHaveLength(13)
  start('velmora', { customerGlobalConfig: [{ customerGrade: { isEnable: 'N' } }] })
  expect(keys('event', {})).not.toContain('GRADE_REMIND')
  expect(keys('push', { managerRole: 'MERCHANT' })).toEqual(
    ['kpi', 'todo', 'profit', 'invitor', 'approval', 'kpi_detail', 'customer_log_remind', 'stock', 'recommender'])
})

test('a save sends everything she has chosen; without the six phases only the table that everybody has', () => {
  start('qyr', { merchantConfig: [{ educationalCooperation: 'N' }] })
  const config = { ...defaultConfig(), userId: 9, dashboardComponentOrder: ['kpi', 'event'], dashboardVi: { user_month: false } }
  const body = toBody(config, { id: 9 })
  expect(body).toMatchObject({ id: 9, dashboardKpi: config.dashboardKpi, push: config.push, dashboardVi: { user_month: false }, optType: 'SAVE' })
  expect(body.userConfigDashboards.filter(({ isEnable }) => isEnable === 'Y').map(({ module }) => module)).toEqual(['kpi', 'event'])
})
