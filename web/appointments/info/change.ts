import { dayStart } from '@/core/format/dates'
import type { Booking, BookingChange, BookingItem } from '@/core/records/booking'
import type { EpochMs } from '@/core/wire'
import { bookedItems, choiceOf, itemChanges, type BookableBenefit, type BookingChoice } from '@/salon/booking/benefits'
import { bedFields, bedOf } from '../booking/beds'
import type { BookingRow } from '../booking/booking-fields.vue'
import type { BookingDraft } from '../booking/use-booking'

/** Why a row of a booking can't be changed any more. One that was missed can be moved ahead first. */
export function lockOf(row: BookingRow, { status }: Pick<Booking, 'status'>, start: EpochMs, now: EpochMs): string | undefined {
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

interface Changed {
  /** As it was opened, and as it stands with the server now. */
  opened: Booking
  latest: Booking
  draft: BookingDraft
  /** Unknown when the customer couldn't be read: what is booked then stays. */
  benefits?: readonly BookableBenefit[]
  now: EpochMs
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** What it is for once it is saved. */
export function itemsOf({ opened, draft, benefits }: Pick<Changed, 'opened' | 'draft' | 'benefits'>): readonly BookingItem[] {
  const before = opened.property ?? []
  const isUntouched = (choice: BookingChoice) => isSame(choice, choiceOf(benefits ?? [], before))
  const isBilled = opened.status === 'BILL' || opened.status === 'SETTLED'
  // What stands on a bill goes from it only when somebody takes it off.
  return benefits && !(isBilled && isUntouched(draft.choice)) ? bookedItems(benefits, draft.choice) : before
}

/** What is changed where, for those that may be closed. */
const rowOf: Partial<Record<keyof Booking, BookingRow>> = {
  startTime: 'time', endTime: 'time', userId: 'staff', roomNo: 'bed', bedNo: 'bed', property: 'items',
}

/** Why a change comes too late: she has cancelled meanwhile, or her bill was opened or settled. */
function refuseLate(names: string[], { opened, latest, draft, now }: Changed) {
  if (latest.status === opened.status) return
  const isOtherDay = dayStart(draft.start) !== dayStart(opened.startTime)
  const rows = [...names.map(name => rowOf[name as keyof Booking]), isOtherDay && 'day' as const]
  const reasons = rows.map(row => row && lockOf(row, latest, draft.start, now))
  const message = latest.status === 'CANCEL' ? '预约已取消！' : reasons.find(reason => reason)
  if (message) throw { message }
}

/** The whole record as the server has it now, with what was changed here: what a colleague has changed meanwhile stays. */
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
