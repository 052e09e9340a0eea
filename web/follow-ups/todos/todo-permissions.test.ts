import { expect, test } from 'vitest'
import { allPermissionsBut } from '@/core/metadata/test-permissions'
import type { CustomerAction } from '@/core/records/action'
import { provideStandIns, readAlways } from '@/core/test-services'
import { todoPermissions } from './todo-permissions'

const now = +new Date('2026-05-10T18:00')
const types = [{ code: 'BIRTH', isDefault: 'Y' }, { code: 'CALL', isDefault: 'Y' }, { code: 'OWN' }]

const todo = (day: string, more: Partial<CustomerAction> = {}) =>
  ({
    id: 1,
    type: 'CALL',
    actionStatus: 'UNFINISHED',
    actionTime: +new Date(`${day}T09:00`),
    customerId: 2,
    shopId: 3,
    ...more,
  }) as CustomerAction
const birthday = todo('2026-05-10', { type: 'BIRTH', eventId: 4 })
const everything = 'finish call giveCoupons book remove editRemark'

test.each<[string, CustomerAction, Parameters<typeof allPermissionsBut>, object, string]>([
  ['today', todo('2026-05-10'), [], {}, everything],
  ['in three days', todo('2026-05-13'), [], {}, everything],
  ['in four days', todo('2026-05-14'), [], {}, 'remove editRemark'],
  ['yesterday', todo('2026-05-09'), [], {}, 'remove editRemark'],
  ['yesterday, without changeTodos', todo('2026-05-09'), ['changeTodos'], {}, 'remove'],
  ['finished', todo('2026-05-10', { actionStatus: 'FINISHED' }), [], {}, 'remove editRemark'],
  ['of an invalid customer', todo('2026-05-10'), [], { customer: { isInvalid: 'Y' } }, 'call giveCoupons'],
  ["a member's birthday", birthday, [], { customer: { stage: 'MEMBER' } }, 'finish call giveCoupons book editRemark seeEvent'],
  ['the birthday of a customer on trial', birthday, [], { customer: { stage: 'TRIAL' } }, 'finish call giveCoupons book editRemark'],
  ['a birthday before the customer has loaded', birthday, [], {}, 'finish call giveCoupons book editRemark'],
  ['of a type the merchant has given up', todo('2026-05-10', { type: 'GONE' }), [], {}, everything],
  ['read-only', todo('2026-05-10'), [], { readOnly: true }, 'call giveCoupons'],
])('a to-do %s', (_, given, withheld, more, allowed) => {
  provideStandIns({
    metadata: {
      getPermissions: () => allPermissionsBut(...withheld),
      getMuser: () => ({ managerRole: 'SECOND' }),
      read: readAlways(types),
    },
  })
  const permissions = todoPermissions(given, { now, ...more })
  expect(
    Object.entries(permissions)
      .filter(([, isAllowed]) => isAllowed)
      .map(([name]) => name)
      .join(' '),
  ).toBe(allowed)
})
