import { dayjs } from '@/core/format/salon-time'
import { formatTime, weekdayOf } from '@/core/format/dates'
import type { ActionEventMapping, CustomerAction } from '@/core/records/action'
import type { EpochMs } from '@/core/wire'
import { fact, type Fact } from '@/salon/follow-up-kinds/fact'
import { getTodoData } from '@/salon/follow-up-kinds/todo-kind'
import { todoKindOf } from '@/salon/follow-up-kinds/todo-kinds'

/**
 * Returns the facts on the card of a to-do. For records that only inform employees, such as visits, leaves out when and by whom they were
 * created and finished.
 */
export function todoFacts(todo: CustomerAction): Fact[] {
  const { isSystem, title, facts } = todoKindOf(todo)
  const own = facts?.(todo, getTodoData(todo)) ?? []
  if (title) return own
  const { createTs, createUser, finishTs, finishUser, actionStatus } = todo
  return [
    ...own,
    fact('创建时间', formatTime(createTs)),
    ...(isSystem ? [] : [fact('创建人', createUser?.name || '--')]),
    ...(actionStatus === 'FINISHED' ? [fact('完成时间', formatTime(finishTs, 'HH:mm')), fact('完成人', finishUser || '--')] : []),
  ]
}

const weekday = (time: EpochMs) => `（${weekdayOf(time)}）`

/** Formats the time of a booking: "2024.05.08 10:00-11:00（周三）", "2024.05.08 23:00（周三）- 2024.05.09 00:30（周四）". */
export function formatTimeSpan(start: EpochMs, end: EpochMs) {
  const from = formatTime(start, 'YYYY.MM.DD HH:mm')
  if (dayjs(start).isSame(end, 'day')) return `${from}-${formatTime(end, 'HH:mm')}${weekday(start)}`
  return `${from}${weekday(start)}- ${formatTime(end, 'YYYY.MM.DD HH:mm')}${weekday(end)}`
}

export function changeableBookingId({ type, relatedId, relatedStatus }: ActionEventMapping, { actionStatus }: CustomerAction) {
  return type === 'RESERVATION' && relatedStatus === 'NORMAL' && actionStatus !== 'FINISHED' ? relatedId : undefined
}

const messageStates: Record<string, string> = { AUDIT_FINISHED: '发送成功', AUDIT_FAILED: '发送失败' }

/** Returns label and value for a result of a to-do. The value of a cancelled booking is "". */
export function resultFact({ type, ext = {}, relatedStatus }: ActionEventMapping): Fact {
  if (type === 'COUPON') return fact('赠送优惠券', `赠送${(ext.coupons ?? []).map(({ name }) => `${name} 优惠券`).join('、')}`)
  if (type === 'SMS') return fact('短信', `${ext.smsContent || '--'}（${messageStates[relatedStatus ?? ''] ?? '发送中'}）`)
  const { startTime, endTime, userName, property = [] } = ext.reservation ?? {}
  if (relatedStatus !== 'NORMAL' || !startTime || !endTime) return fact('预约到店', '')
  return fact(
    '预约到店',
    [formatTimeSpan(startTime, endTime), userName, property.map(({ name }) => name).join('、')].filter(Boolean).join(' '),
  )
}
