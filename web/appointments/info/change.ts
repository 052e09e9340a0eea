import { dayStart } from '@/core/format/dates'
import type { Booking, BookingChange, BookingItem } from '@/core/records/booking'
import type { EpochMs } from '@/core/wire'
import { bookedItems, choiceOf, itemChanges, type BookableBenefit, type BookingChoice } from '@/salon/booking/benefits'
import { bedFields, bedOf } from '../booking/beds'
import type { BookingRow } from '../booking/booking-fields.vue'
import type { BookingDraft } from '../booking/use-booking'

/** Explains why a row of a booking can't be changed. The time of an expired booking can be, which unlocks the others. */
export function lockOf(row: BookingRow, { status }: Pick<Booking, 'status'>, start: EpochMs, now: EpochMs): string | undefined {
  if (status === 'CANCEL') return '预约已取消'
  if (status === 'SETTLED') return '预约已结算'
  if (status === 'BILL' && row !== 'time' && row !== 'items') return '预约已开单，不可修改'
  if (status === 'EXPIRED' && row !== 'day' && row !== 'time' && start <= now) return '预约已过期'
}

export function draftOf(booking: Booking, benefits: readonly BookableBenefit[] = []): BookingDraft {
  const { startTime: start, endTime: end, userId, userNo, userName, property, remark } = booking
  return {
    start,
    end,
    staff: userId ? { id: userId, no: userNo ?? '', name: userName ?? '' } : undefined,
    bed: bedOf(booking),
    choice: choiceOf(benefits, property),
    remark: remark ?? '',
  }
}

/** Takes over a newer version of the booking, except for what the user has changed since `before`. */
export function mergeDraft(draft: BookingDraft, before: BookingDraft, latest: BookingDraft): BookingDraft {
  const isTimeChanged = draft.start !== before.start || draft.end !== before.end
  const keep = <Name extends keyof BookingDraft>(name: Name) => (isSame(draft[name], before[name]) ? latest[name] : draft[name])
  return {
    ...(isTimeChanged ? { start: draft.start, end: draft.end } : { start: latest.start, end: latest.end }),
    staff: keep('staff'),
    bed: keep('bed'),
    choice: keep('choice'),
    remark: keep('remark'),
  }
}

interface Changed {
  /** The booking that the form shows, and the one that the server has now. */
  opened: Booking
  latest: Booking
  draft: BookingDraft
  /** Missing if the customer couldn't be loaded; the booked services then stay. */
  benefits?: readonly BookableBenefit[]
  now: EpochMs
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Returns the services of the booking as they will be saved. */
export function itemsOf({ opened, draft, benefits }: Pick<Changed, 'opened' | 'draft' | 'benefits'>): readonly BookingItem[] {
  const before = opened.property ?? []
  const isUntouched = (choice: BookingChoice) => isSame(choice, choiceOf(benefits ?? [], before))
  const isBilled = opened.status === 'BILL' || opened.status === 'SETTLED'
  // Services on a bill stay, even if the customer no longer has the benefit, unless the user has changed them.
  return benefits && !(isBilled && isUntouched(draft.choice)) ? bookedItems(benefits, draft.choice) : before
}

/** The row of the form in which a field is changed. */
const rowOf: Partial<Record<keyof Booking, BookingRow>> = {
  startTime: 'time', endTime: 'time', userId: 'staff', roomNo: 'bed', bedNo: 'bed', property: 'items',
}

/** Throws if the booking was cancelled, billed or settled meanwhile, so that it can no longer be changed like this. */
function refuseLate(names: string[], { opened, latest, draft, now }: Changed) {
  if (latest.status === opened.status) return
  const isOtherDay = dayStart(draft.start) !== dayStart(opened.startTime)
  const rows = [...names.map(name => rowOf[name as keyof Booking]), isOtherDay && 'day' as const]
  const reasons = rows.map(row => row && lockOf(row, latest, draft.start, now))
  const message = latest.status === 'CANCEL' ? '预约已取消！' : reasons.find(reason => reason)
  if (message) throw { message }
}

/** Returns the server's latest record with the user's changes, so that changes by colleagues stay. */
export function changeOf(changed: Changed): BookingChange {
  const { latest, draft: { start, end, staff, bed, remark }, now } = changed
  const opened = { ...changed.opened, status: latest.status }
  const { reservation: _, ...kept } = latest as Booking & { reservation?: unknown }
  const property = [...itemsOf({ ...changed, opened })]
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
  const own = Object.entries(next).filter(([name, value]) => !isSame(value ?? null, opened[name as keyof Booking] ?? null))
  refuseLate(own.map(([name]) => name), changed)
  if (opened.status === 'SETTLED') return { ...kept, remark }
  const change = { ...kept, ...Object.fromEntries(own) }
  if (opened.status !== 'BILL') return change
  return { ...change, reservation: { list: itemChanges(opened.property ?? [], property, opened.userId), optTime: now } }
}
