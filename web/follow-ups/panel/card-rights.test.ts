import { beforeEach, expect, test } from 'vitest'
import type { Permission } from '@/core/metadata/permissions'
import { allPermissionsBut } from '@/core/metadata/test-permissions'
import type { CustomerAction } from '@/core/records/action'
import { provideServices } from '@/core/services'
import { rightsOn } from './card-rights'

const now = +new Date('2026-05-10T18:00')
const types = [{ id: 1, code: 'BIRTH', name: '生日', isDefault: 'Y' }, { id: 2, code: 'CALL', name: '电话', isDefault: 'Y' }, { id: 3, code: 'OWN', name: '回访' }]
let withheld: Permission[] = []
beforeEach(() => provideServices({
  metadata: { getPermissions: () => allPermissionsBut(...withheld), getMuser: () => ({ managerRole: 'SECOND' }) } as never,
  router: { hasPage: () => true } as never,
}))

const on = (day: string, more: Partial<CustomerAction> = {}) =>
  ({ id: 1, type: 'CALL', actionStatus: 'UNFINISHED', actionTime: +new Date(`${day}T09:00`), customerId: 2, shopId: 3, ...more }) as CustomerAction
const all = 'finish call gift book remove remark'

test.each<[string, CustomerAction, object, string]>([
  ['today', on('2026-05-10'), {}, all],
  ['in three days', on('2026-05-13'), {}, all],
  ['in four days', on('2026-05-14'), {}, 'remove remark'],
  ['yesterday', on('2026-05-09'), {}, 'remove remark'],
  ['without the right to change what has been', on('2026-05-09'), { withheld: ['changeTodos'] }, 'remove'],
  ['finished', on('2026-05-10', { actionStatus: 'FINISHED' }), {}, 'remove remark'],
  ['for somebody given up', on('2026-05-10'), { customer: { isInvalid: 'Y' } }, 'call gift book'],
  ['the system\'s own', on('2026-05-10', { type: 'BIRTH', eventId: 4 }), { customer: { stage: 'MEMBER' } }, 'finish call gift book remark seeEvent'],
  ['a birthday of somebody on trial', on('2026-05-10', { type: 'BIRTH', eventId: 4 }), { customer: { stage: 'TRIAL' } }, 'finish call gift book remark'],
  ['a birthday of somebody who is still being read', on('2026-05-10', { type: 'BIRTH', eventId: 4 }), {}, 'finish call gift book remark'],
  ['of a kind that is gone', on('2026-05-10', { type: 'GONE' }), {}, all],
  ['only to be read', on('2026-05-10'), { readOnly: true }, ''],
])('%s', (_, action, circumstances, may) => {
  withheld = (circumstances as { withheld?: Permission[] }).withheld ?? []
  const rights = rightsOn(action, { now, types, ...circumstances })
  expect(Object.entries(rights).filter(([, on]) => on).map(([name]) => name).join(' ')).toBe(may)
})
