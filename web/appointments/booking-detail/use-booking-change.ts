import { nextTick, ref, watch } from 'vue'
import { confirm } from '@/runtime/confirm'
import { updateBooking } from '@/core/calls/bookings'
import { getNow } from '@/core/format/clock'
import type { Booking } from '@/core/records/booking'
import { useAnswer } from '@/core/router/pages'
import { message } from '@/core/services'
import { useForm } from '@/kit/requests/use-form'
import { useSave } from '@/kit/requests/use-save'
import { useRemarkCheck } from '@/salon/note-editor/remark-check'
import { findTimeFault } from '../booking-fields/checks'
import { useBooking, type BookingDraft, type BookingShop } from '../booking-fields/use-booking'
import { updateLatestBooking, loadLatestBooking } from '../latest-booking'
import type { BookingPlace } from '../pages'
import { buildChange, toBookingDraft } from './change'

const faults = { time: '请选择正确的预约时间', order: '结束时间不可选比开始时间早的时间点' }

/** Changes or cancels a booking, and then closes its page. The page only stays open if the remark of a settled booking was changed. */
export function useBookingChange(booking: () => Booking, shop: BookingShop) {
  const {
    benefits,
    settings: { hours },
  } = shop
  const close = useAnswer<'appointmentInfo'>()

  const mayReplaceRemark = useRemarkCheck()
  /** The stored remark that the user has seen. If a colleague changes it while the user is typing, this is still the old one. */
  let seenRemark = booking().remark ?? ''

  /**
   * Applies the user's changes to the latest version of the booking, and sends it. Returns `false` if the user doesn't want to replace a
   * colleague's new remark, or has left the page meanwhile (`signal`).
   */
  async function send(draft: BookingDraft, signal: AbortSignal) {
    const opened = booking()
    const loadLatest = async () => (await loadLatestBooking(opened.id)) ?? opened
    let latest = await loadLatest()
    while (!signal.aborted && draft.remark !== seenRemark) {
      const stored = latest.remark ?? ''
      if (!(await mayReplaceRemark({ id: opened.id, opened: seenRemark, typed: draft.remark, stored }))) return false
      if (stored === seenRemark) break
      // While the question was open, a colleague may have changed the booking again.
      seenRemark = stored
      latest = await loadLatest()
    }
    return !signal.aborted && updateBooking(buildChange({ opened, latest, draft, benefits, now: getNow() }))
  }

  let changed: BookingPlace | undefined
  const form = useForm({
    start: () => toBookingDraft(booking(), benefits),
    send,
    onSaved(_, { start, staff }) {
      changed = { id: booking().id, startTime: start, userId: staff?.id }
      message.showToast({ title: '预约修改成功', icon: 'success' })
    },
    close: () => booking().status !== 'SETTLED' && close(changed),
  })
  watch(
    () => [form.draft.value.remark, booking().remark ?? ''],
    ([shown, stored]) => {
      if (shown === stored) seenRemark = stored!
    },
  )
  const plan = useBooking(form.draft, shop)

  // When the booking changes on the server, updates its start and end together, and only if the user has changed neither. The form alone
  // would update them separately. Runs synchronously ("sync"), because it has to compare the times before the form is updated.
  watch(
    booking,
    ({ startTime, endTime }, before) => {
      const { start, end } = form.draft.value
      const isTimeChanged = start !== before.startTime || end !== before.endTime
      void nextTick(() => plan.setTime(isTimeChanged ? { start, end } : { start: startTime, end: endTime }))
    },
    { flush: 'sync' },
  )

  async function save() {
    const { status, startTime, endTime } = booking()
    const { start, end } = form.draft.value
    // Doesn't check an unchanged time, so that the remark can still be changed after the booking has begun.
    const isTimeKept = start === startTime && end === endTime && status !== 'EXPIRED'
    const fault = status === 'SETTLED' || isTimeKept ? undefined : findTimeFault({ start, end }, hours, [], getNow(), status === 'BILL')
    if (fault) return message.error(faults[fault as keyof typeof faults])
    // Reloads the day to show who is free now, because a colleague may have booked this time.
    if (!(await form.save())) void plan.loadDay()
  }

  const { save: cancel, saving: isCancelling } = useSave(
    () => updateLatestBooking(booking(), { status: 'CANCEL' }),
    () => {
      message.showToast({ title: '取消预约成功', icon: 'success' })
      return close()
    },
  )
  /** Cancels the booking after a confirmation, unless a colleague has moved it meanwhile: the customer may have agreed to the new time. */
  async function askToCancel() {
    const { startTime } = booking()
    if (!(await confirm({ content: '确认取消该预约吗？', cancelText: '再想想', confirmText: '取消预约' }))) return
    if (booking().startTime === startTime) await cancel()
    else message.error('该预约刚被同事改期，请确认新的时间')
  }

  /** The remark that the user was typing when a colleague cancelled the booking. It can't be saved, but copied. */
  const unsavedRemark = ref('')
  watch(
    () => booking().status,
    status => {
      if (status !== 'CANCEL' || isCancelling.value || !form.isChanged()) return
      const { remark } = form.draft.value
      if (remark !== booking().remark) unsavedRemark.value = remark
      form.restart()
      message.error('该预约已取消，您的修改未保存')
    },
  )

  return { ...form, plan, save, askToCancel, isCancelling, unsavedRemark }
}
