import { confirm } from '@/core/back/modal'
import { updateBooking } from '@/core/calls/bookings'
import type { Booking } from '@/core/records/booking'
import { message, metadata, router } from '@/core/services'
import { useForm } from '@/kit/cures/use-form'
import { useSave } from '@/kit/cures/use-save'
import { usePageOpen } from '@/runtime/page'
import { faultOf } from '../booking/checks'
import { useBooking, type BookingDraft, type BookingPlace } from '../booking/use-booking'
import { changeLatest, readLatest } from '../latest'
import { changeOf, draftOf } from './change'

const faults = { time: '请选择正确的预约时间', order: '结束时间不可选比开始时间早的时间点' }

/** Changes or cancels a booking, and closes its page. After a change of a settled booking's remark, the page stays open. */
export function useBookingChange(booking: Booking, place: BookingPlace) {
  const { id, status } = booking
  const { benefits, settings: { hours } } = place

  const isPageOpen = usePageOpen()
  function leaveWith(title: string) {
    message.showToast({ title, icon: 'success' })
    if (isPageOpen()) return router.answer('appointmentInfo', {})
  }

  async function send(draft: BookingDraft) {
    const latest = (await readLatest(id)) ?? booking
    return updateBooking(changeOf({ opened: booking, latest, draft, benefits, now: metadata.getTs() }))
  }

  const form = useForm({
    start: () => draftOf(booking, benefits),
    send,
    onSaved() {
      if (status !== 'SETTLED') return leaveWith('预约修改成功')
      message.showToast({ title: '预约修改成功', icon: 'success' })
    },
  })
  const plan = useBooking(form.draft, place)

  async function save() {
    const fault = status === 'SETTLED' ? undefined : faultOf(form.draft.value, hours, [], metadata.getTs(), status === 'BILL')
    if (fault) return message.showToast({ title: faults[fault as keyof typeof faults] })
    // Somebody else may have been quicker: what is free now shows at once.
    if (!(await form.save())) void plan.readDay()
  }

  const { save: cancel, saving: isCancelling } =
    useSave(() => changeLatest(booking, { status: 'CANCEL' }), () => leaveWith('取消预约成功'))
  const askToCancel = async () => (await confirm({ content: '确认取消该预约？', confirmText: '确认' })) && cancel()

  return { ...form, plan, save, askToCancel, isCancelling }
}
