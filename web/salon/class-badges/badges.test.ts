import { expect, it } from 'vitest'
import { provideServices } from '@/core/services'
import { badgesOf } from './badges'

it('knows the badges once the types of classes have come, after the rules that choose among them', () => {
  const held: Record<string, unknown> = { scheme: [{ isDefault: 'Y', dataset: { classifyType: ['STAGE'] } }], classify: [{ code: 'VIP', typeCode: 'STAGE' }] }
  provideServices({ metadata: { metadata: held } as never })
  const badges = () => badgesOf({ shopId: 11, departmentNo: 'FACE', stage: 'VIP' }).length
  expect(badges()).toBe(0)
  held.classifyType = [{ code: 'STAGE' }]
  expect(badges()).toBe(1)
})
