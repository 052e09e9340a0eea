import { dayjs } from '@/core/format/salon-time'
import { can } from '@/core/metadata/permissions'
import { leadsShops } from '@/core/metadata/roles'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { metadata } from '@/core/services'
import type { EpochMs } from '@/core/wire'
import { isPastDay } from '@/salon/follow-up-kinds/todo-state'
import { todoKindOf } from '@/salon/follow-up-kinds/todo-kinds'
import { isManual, todoType } from '@/salon/follow-up-kinds/todo-type'

interface Circumstances {
  now: EpochMs
  customer?: Pick<Customer, 'isInvalid' | 'stage'>
  /** The user can't change the to-do, but can still call the customer and give coupons. */
  readOnly?: boolean
}

/** A to-do can be finished up to this many days before its date. */
const daysAhead = 3

function canBook() {
  const { managerRole, isReservation } = metadata.getMuser()
  return leadsShops(managerRole) || isReservation === 'Y' || can('bookForAllStaff')
}

/**
 * Returns for each operation on a to-do whether the user can do it now. Finishing, calling, giving coupons and booking are only possible
 * from `daysAhead` days before the to-do's date until the end of that date. The server doesn't check this period.
 */
export function todoPermissions(todo: CustomerAction, { now, customer, readOnly }: Circumstances) {
  const { isRecord, event } = todoKindOf(todo)
  const type = todoType(todo)
  const isNear = !isPastDay(todo, now) && !dayjs(todo.actionTime).isAfter(dayjs(now).add(daysAhead, 'day'), 'day')
  const isOpen = todo.actionStatus === 'UNFINISHED' && isNear
  const isValid = customer?.isInvalid !== 'Y'
  // `false` until the customer has loaded. Otherwise, the link to the event could appear and then disappear.
  const isMember = !!customer && customer.stage !== 'TRIAL' && customer.stage !== 'POTENTIAL'
  return {
    finish: isOpen && !readOnly && isValid,
    call: isOpen && can('seeMobileNumbers'),
    giveCoupons: isOpen && can('giveCoupons'),
    book: isOpen && !readOnly && isValid && canBook(),
    /** Deleting a to-do of a past day also needs a permission, which is checked after the user has tapped 删除. */
    remove: !readOnly && isValid && (!type || isManual(type)),
    editRemark: !readOnly && isValid && !isRecord && can('changeTodos'),
    seeEvent: !readOnly && isValid && !!todo.eventId && (event === 'always' || (event === 'ofMembers' && isMember)),
  }
}
