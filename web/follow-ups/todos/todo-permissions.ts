import dayjs from 'dayjs'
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
  /** The server's time. */
  now: EpochMs
  customer?: Pick<Customer, 'isInvalid' | 'stage'>
  /** The to-do can't be changed, but the customer can still be called or given coupons. */
  readOnly?: boolean
}

/** How many days before its day a to-do can be finished. */
const daysAhead = 3

function takesBookings() {
  const { managerRole, isReservation } = metadata.getMuser()
  return leadsShops(managerRole) || isReservation === 'Y' || can('bookForAllStaff')
}

/** What the user can do with a to-do. */
export function todoPermissions(todo: CustomerAction, { now, customer, readOnly }: Circumstances) {
  const { isRecord, event } = todoKindOf(todo)
  const type = todoType(todo)
  const isNear = !isPastDay(todo, now) && !dayjs(todo.actionTime).isAfter(dayjs(now).add(daysAhead, 'day'), 'day')
  const isOpen = todo.actionStatus === 'UNFINISHED' && isNear
  const isValid = customer?.isInvalid !== 'Y'
  // Not offered until the customer has loaded, so that nothing disappears again.
  const isMember = !!customer && customer.stage !== 'TRIAL' && customer.stage !== 'POTENTIAL'
  return {
    finish: isOpen && !readOnly && isValid,
    call: isOpen && can('seeMobileNumbers'),
    giveCoupons: isOpen && can('giveCoupons'),
    book: isOpen && !readOnly && takesBookings(),
    /** Deleting one of a past day needs a permission, which is checked when the user tries to. */
    remove: !readOnly && isValid && (!type || isManual(type)),
    editRemark: !readOnly && isValid && !isRecord && can('changeTodos'),
    seeEvent: !readOnly && isValid && !!todo.eventId && (event === 'always' || (event === 'ofMembers' && isMember)),
  }
}
