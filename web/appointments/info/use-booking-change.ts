import { watch } from 'vue'
import { confirm } from '@/core/confirm'
import { updateBooking } from '@/core/calls/bookings'
import type { Booking } from '@/core/records/booking'
import { message, metadata, router } from '@/core/services'
import { useForm } from '@/kit/requests/use-form'
import { useSave } from '@/kit/requests/use-save'
import { usePageOpen } from '@/runtime/page'
import { faultOf } from '../booking/checks'
import { useBooking, type BookingDraft, type BookingPlace } from '../booking/use-booking'
import { changeLatest, readLatest } from '../latest'
import { changeOf, draftOf, mergeDraft } from './change'

const faults = { time: '请选择正确的预约时间', order: '结束时间不可选比开始时间早的时间点' }

/** Changes or cancels a booking, and closes its page. After a change of a settled booking's remark, the page stays open. */
export function useBookingChange(booking: () => Booking, place: BookingPlace) {
  const { benefits, settings: { hours } } = place
  const isPageOpen = usePageOpen()
  const close = () => isPageOpen() && router.answer('appointmentInfo', {})

  async function send(draft: BookingDraft) {
    const opened = booking()
    const latest = (await readLatest(opened.id)) ?? opened
    return updateBooking(changeOf({ opened, latest, draft, benefits, now: metadata.getTs() }))
  }

  const form = useForm({
    start: () => draftOf(booking(), benefits),
    send,
    onSaved: () => message.showToast({ title: '预约修改成功', icon: 'success' }),
    close: () => booking().status !== 'SETTLED' && close(),
  })
  const plan = useBooking(form.draft, place)

  watch(booking, (latest, before) => {
    const start = draftOf(latest, benefits)
    const merged = mergeDraft(form.draft.value, draftOf(before, benefits), start)
    form.draft.value = merged
    plan.setTime({ start: merged.start, end: merged.end })
    form.markSaved(start)
  })

  async function save() {
    const { status, startTime, endTime } = booking()
    const { start, end } = form.draft.value
    // The remark can still be changed after the booking has begun.
    const isTimeKept = start === startTime && end === endTime && status !== 'EXPIRED'
    const fault = status === 'SETTLED' || isTimeKept ? undefined : faultOf({ start, end }, hours, [], metadata.getTs(), status === 'BILL')
    if (fault) return message.showToast({ title: faults[fault as keyof typeof faults] })
    // A colleague may have booked the time meanwhile: show what is free now.
    if (!(await form.save())) void plan.readDay()
  }

  const { save: cancel, saving: isCancelling } = useSave(() => changeLatest(booking(), { status: 'CANCEL' }), () => {
    message.showToast({ title: '取消预约成功', icon: 'success' })
    return close()
  })
  const askToCancel = async () =>
    (await confirm({ content: '确认取消该预约吗？', cancelText: '再想想', confirmText: '取消预约' })) && cancel()

  return { ...form, plan, save, askToCancel, isCancelling }
}
