// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import type { Models } from '@/core/metadata/models'
import { provideServices } from '@/core/services'
import { startCore } from '@/core/test-core'
import { getBadges } from './badges'

it('shows badges once the types of classes have arrived, which may be after the schemes', () => {
  const models = {
    scheme: [{ isDefault: 'Y', dataset: { classifyType: ['STAGE'] } }],
    classify: [{ code: 'VIP', typeCode: 'STAGE' }],
  } as Models
  const countBadges = (more: Models) => {
    provideServices(startCore(() => ({}), { models: { ...models, ...more } }))
    return getBadges({ shopId: 11, departmentNo: 'FACE', stage: 'VIP' }).length
  }
  expect([countBadges({}), countBadges({ classifyType: [{ code: 'STAGE', name: '' }] })]).toEqual([0, 1])
})
