import { dayStart } from '@/core/format/dates'
import { isSameJson } from '@/core/json'
import type { Booking, BookingChange, BookingItem } from '@/core/records/booking'
import type { EpochMs } from '@/core/wire'
import { listBookedItems, readBookingChoice, listItemChanges, type BookableBenefit, type BookingChoice } from '@/salon/booking/benefits'
import { bedFields, bedOf } from '../booking-fields/beds'
import type { BookingRow } from '../booking-fields/booking-fields.vue'
import type { BookingDraft } from '../booking-fields/use-booking'
import { findLockReason } from './change-permission'

/**
 * Returns the form's input for a stored booking. `benefits` are those of the customer; booked services of other benefits are left out.
 * Services that were booked without a benefit are always included.
 */
export function toBookingDraft(booking: Booking, benefits: readonly BookableBenefit[] = []): BookingDraft {
  const { startTime: start, endTime: end, userId, userNo, userName, property, remark } = booking
  return {
    start,
    end,
    staff: userId ? { id: userId, no: userNo ?? '', name: userName ?? '' } : undefined,
    bed: bedOf(booking),
    choice: readBookingChoice(benefits, property),
    remark: remark ?? '',
  }
}

interface ChangedBooking {
  /** The booking that the form shows (`opened`), and the one that the server has now (`latest`). */
  opened: Booking
  latest: Booking
  draft: BookingDraft
  /** `undefined` if the customer couldn't be loaded. The services of the booking can't be changed then. */
  benefits?: readonly BookableBenefit[]
  now: EpochMs
}

/** Returns the chosen services. If the user hasn't changed them, or the benefits aren't known, returns those of the opened booking. */
export function itemsToSave({ opened, draft, benefits }: Pick<ChangedBooking, 'opened' | 'draft' | 'benefits'>): readonly BookingItem[] {
  const before = opened.property ?? []
  const isUntouched = (choice: BookingChoice) => isSameJson(choice, readBookingChoice(benefits ?? [], before))
  return benefits && !isUntouched(draft.choice) ? listBookedItems(benefits, draft.choice) : before
}

const rowOf: Partial<Record<keyof Booking, BookingRow>> = {
  startTime: 'time',
  endTime: 'time',
  userId: 'staff',
  roomNo: 'bed',
  bedNo: 'bed',
  property: 'items',
}

/**
 * Throws if the booking's status has changed since the user opened it, and the new status locks a changed field. If the booking was
 * cancelled meanwhile, throws even if no field was changed.
 */
function rejectLockedChange(changedFields: string[], { opened, latest, draft, now }: ChangedBooking) {
  if (latest.status === opened.status) return
  const isOtherDay = dayStart(draft.start) !== dayStart(opened.startTime)
  const rows = [...changedFields.map(name => rowOf[name as keyof Booking]), isOtherDay && ('day' as const)]
  const reasons = rows.map(row => row && findLockReason(row, latest, draft.start, now))
  const message = latest.status === 'CANCEL' ? '预约已取消！' : reasons.find(reason => reason)
  if (message) throw { message }
}

/**
 * Returns the latest record from the server with the user's changes, so that colleagues' changes are kept. If the booking is settled, only
 * the remark is changed.
 */
export function buildChange(changed: ChangedBooking): BookingChange {
  const {
    latest,
    draft: { start, end, staff, bed, remark },
    now,
  } = changed
  const opened = { ...changed.opened, status: latest.status }
  const { reservation: _, ...kept } = latest as Booking & { reservation?: unknown }
  const property = [...itemsToSave({ ...changed, opened })]
  const next: Partial<Booking> = {
    startTime: start,
    endTime: end,
    userId: staff?.id ?? null,
    userNo: staff?.no ?? null,
    userName: staff?.name ?? null,
    ...bedFields(bed),
    property,
    remark,
    ...(opened.status === 'EXPIRED' && end > now && { status: 'NORMAL' }),
  }
  const itemChanges = listItemChanges(opened.property ?? [], property, opened.userId ?? null)
  // Services are compared by their ids, because the shop's names for them may differ from those in the booking.
  const own = Object.entries(next).filter(([name, value]) =>
    name === 'property' ? itemChanges.length > 0 : !isSameJson(value ?? null, opened[name as keyof Booking] ?? null),
  )
  rejectLockedChange(
    own.map(([name]) => name),
    changed,
  )
  if (opened.status === 'SETTLED') return { ...kept, remark }
  const change = { ...kept, ...Object.fromEntries(own) }
  if (opened.status !== 'BILL') return change
  return { ...change, reservation: { list: itemChanges, optTime: now } }
}
