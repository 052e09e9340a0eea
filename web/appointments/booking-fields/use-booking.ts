import { computed, ref, type Ref } from 'vue'
import { dayStart, type Time } from '@/core/format/dates'
import type { StaffUser } from '@/core/records/staff'
import { message } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { checkAvailability, findBusyUntil } from '../availability'
import { isHoliday, getOpeningSpan } from '@/salon/booking/hours'
import { fitEnd, getTotalLength } from '../booking-length'
import { listBookedItems, type BookableBenefit, type BookingChoice } from '@/salon/booking/benefits'
import { timeAt, minute, toMinutes, formatMinutes, type Span } from '@/salon/booking/span'
import { queryOfDay, useDayBook } from '../day-book'
import { refusals } from '../refusals'
import type { ShopSettings } from '../shop-settings'
import type { Bed } from './beds'

export type BookedStaff = Pick<StaffUser, 'id' | 'no' | 'name'>

export interface BookingDraft extends Span {
  staff?: BookedStaff
  /** `null` removes the bed. */
  bed?: Bed | null
  choice: BookingChoice
  remark: string
}

export interface BookingShop {
  shopId: Id
  settings: ShopSettings
  staff: readonly StaffUser[]
  holidays: readonly EpochMs[]
  /** The customer's benefits that can be booked; `undefined` if the customer couldn't be loaded. */
  benefits?: readonly BookableBenefit[]
  customerId?: Id | null
  /** Id of the booking that is being changed. */
  changed?: Id
}

const tips = {
  grown: '项目总时长大于所设定的预约时间，已为您自动调整预约结束时间',
  'too long': '该日剩余时间不足以完成您选择的服务，请注意调整项目',
}

/** Functions for changing the day, the time and the services of a booking, which depend on each other. */
export function useBooking(draft: Ref<BookingDraft>, { shopId, settings, staff, holidays, benefits, changed }: BookingShop) {
  const { hours, lengths } = settings
  /** The time that the user has chosen. The draft can end later, because its services need more time. */
  let chosenSpan: Span = { start: draft.value.start, end: draft.value.end }

  const { book, failure, load } = useDayBook(() => ({ isAllUsers: 'Y' }))
  const day = computed(() => dayStart(draft.value.start))
  const loadDay = () => load(queryOfDay(shopId, day.value))
  void loadDay()

  /** Sets start and end of the booking. The end is kept even if the services need more time. */
  function setTime(span: Span) {
    chosenSpan = span
    Object.assign(draft.value, span)
  }

  /** Moves the booking to another day, at the same time of day. If the shop is closed on that day, only shows a message. */
  function setDay(date: Time) {
    if (isHoliday(holidays, date)) return message.error(refusals.closed)
    const away = dayStart(date) - day.value
    chosenSpan = { start: chosenSpan.start + away, end: chosenSpan.end + away }
    draft.value.start += away
    draft.value.end += away
    void loadDay()
  }

  const lengthOf = (choice: BookingChoice) => getTotalLength(listBookedItems(benefits ?? [], choice), lengths, hours)
  /** If the booking is too short for its services, the length that they need, in milliseconds. */
  const neededLength = computed(() => {
    const needed = lengthOf(draft.value.choice)
    return needed > draft.value.end - draft.value.start ? needed : undefined
  })

  function setServices(choice: BookingChoice) {
    const { end, change } = fitEnd(chosenSpan, lengthOf(choice), getOpeningSpan(hours, chosenSpan.start).end)
    Object.assign(draft.value, { choice, end })
    if (change) message.showToast({ title: tips[change] })
  }

  /** Returns for each employee whether they are free. If the day's bookings aren't loaded, no employee counts as booked. */
  const checkStaff = (span: Span) =>
    checkAvailability(staff, span, { bookings: [], attendance: [], ...book.value, holidays }, hours, changed)

  const ofChosen = computed(() => checkStaff(draft.value).find(({ staff: { id } }) => id === draft.value.staff?.id))
  const staffProblem = computed(() => ofChosen.value?.absence ?? (ofChosen.value?.isBusy ? busyText(ofChosen.value.busyUntil) : undefined))

  const bedTakenUntil = computed(() => {
    const { bed } = draft.value
    const others = (book.value?.bookings ?? []).filter(
      each => each.id !== changed && each.status !== 'CANCEL' && each.status !== 'EXPIRED' && !!bed && each.bedNo === bed.bedNo,
    )
    return findBusyUntil(others, draft.value)
  })

  return { day, setTime, setDay, setServices, neededLength, checkStaff, staffProblem, bedTakenUntil, loadDay, book, failure }
}

const untilText = (until: EpochMs | undefined) => (until ? ` 至${formatMinutes(toMinutes(until))}` : '')
/** Returns a text such as "忙碌中 至14:00". */
export const busyText = (until: EpochMs | undefined) => `忙碌中${untilText(until)}`
export const takenText = (until: EpochMs | undefined) => `已占用${untilText(until)}`

export type BookingPlan = ReturnType<typeof useBooking>

/**
 * Manages the time for which the employee picker shows who is free, without changing the booking. Call `setSpan` first, and check
 * `canExtend` or `canShorten` before `moveEnd`.
 */
export function useAdjustableSpan(booking: Pick<BookingPlan, 'checkStaff'>, { settings: { hours } }: BookingShop) {
  const span = ref<Span>({ start: 0, end: 0 })
  const slot = hours.slot * minute
  const canExtend = computed(() => span.value.end + slot <= getOpeningSpan(hours, span.value.start).end)
  const canShorten = computed(() => span.value.end - slot > span.value.start)
  const availability = computed(() => booking.checkStaff(span.value))
  return {
    span,
    canExtend,
    canShorten,
    availability,
    setSpan: ({ start, end }: Span) => void (span.value = { start, end }),
    moveEnd: (slots: 1 | -1) => void (span.value = { ...span.value, end: span.value.end + slots * slot }),
  }
}

/** Converts a start and an end such as "10:30" to timestamps on the given day. */
export const toSpanOnDay = (day: EpochMs, { start, end }: { start: string; end: string }): Span => ({
  start: timeAt(day, toMinutes(start)),
  end: timeAt(day, toMinutes(end)),
})
