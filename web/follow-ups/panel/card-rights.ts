import dayjs from 'dayjs'
import { can } from '@/core/metadata/permissions'
import type { ActionType, CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { metadata, router } from '@/core/services'
import type { EpochMs } from '@/core/wire'

interface Circumstances {
  /** The server's time. */
  now: EpochMs
  types: readonly (ActionType & { isDefault?: string })[]
  customer?: Pick<Customer, 'isInvalid' | 'stage'>
  readOnly?: boolean
}

/** The kinds of to-dos that tell what the customer did that day. */
export const tellsOfVisit = ({ type }: CustomerAction) => ['CONSUME', 'SERVICE', 'ASSESSMENT'].includes(type)

const withEvent = ['SERVICE_WARN', 'SERVICE_DANGER', 'RIGHTS', 'BIRTH', 'RIGHTS_REMIND']
/** An action is worked on its day and up to three days ahead. */
const ahead = 3

export function isPastDay({ actionTime }: Pick<CustomerAction, 'actionTime'>, now: EpochMs) {
  return dayjs(actionTime).isBefore(now, 'day')
}

/** Advisers and beauticians book for customers when customers book them, or with a right of its own. */
function takesBookings() {
  const { managerRole, isReservation } = metadata.getMuser()
  return managerRole === 'MERCHANT' || managerRole === 'SHOP' || isReservation === 'Y' || can('bookForAllStaff')
}

/** What may be done with an action, by its state, its kind, its day and her rights. */
export function rightsOn(action: CustomerAction, { now, types, customer, readOnly }: Circumstances) {
  const { type, actionStatus, eventId } = action
  const isPast = isPastDay(action, now)
  const isNear = !isPast && !dayjs(action.actionTime).isAfter(dayjs(now).add(ahead, 'day'), 'day')
  const isOpen = actionStatus === 'UNFINISHED' && isNear && !readOnly
  const isValid = customer?.isInvalid !== 'Y'
  const isSystems = types.some(({ code, isDefault }) => isDefault === 'Y' && code === type) && !['CALL', 'SMS'].includes(type)
  // Until she has been read nothing is offered that would be gone in the next moment.
  const hasEvents = !!customer && customer.stage !== 'TRIAL' && customer.stage !== 'POTENTIAL'
  return {
    finish: isOpen && isValid,
    call: isOpen && can('seeMobileNumbers'),
    gift: isOpen && can('giveCoupons'),
    book: isOpen && takesBookings() && router.hasPage('createAppointment'),
    /** Of a day that has passed only with the right to change it, which is told when she tries. */
    remove: !readOnly && isValid && !isSystems,
    remark: !readOnly && isValid && can('changeTodos') && !tellsOfVisit(action),
    seeEvent: !readOnly && isValid && !!eventId && (type === 'ASSESSMENT' || (withEvent.includes(type) && hasEvents)),
  }
}
