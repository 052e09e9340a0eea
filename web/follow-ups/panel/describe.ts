import dayjs from 'dayjs'
import { formatTime, weekdayOf } from '@/core/format/dates'
import type { ActionEventMapping, CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { EpochMs, Id } from '@/core/wire'
import { factsOf } from '../explain/explain-action'
import { tellsOfVisit } from './card-rights'

/** How a booking has come on. */
const bookingStates: Record<string, { text: string; tone?: 'bad' | 'ok' | 'info' }> = {
  NORMAL: { text: '未到店', tone: 'bad' },
  BILL: { text: '已开单', tone: 'ok' },
  SETTLED: { text: '已结算', tone: 'info' },
  EXPIRED: { text: '已过期' },
}

/** Where an action stands. */
export function stateOf({ actionStatus, type, ext }: CustomerAction, isPast: boolean) {
  if (type === 'RESERVATION') return bookingStates[String(factsOf({ ext })?.status)]
  if (actionStatus === 'FINISHED') return { text: '已完成', tone: 'ok' as const }
  return { text: isPast ? '已过期' : '待完成', tone: 'bad' as const }
}

const weekday = (time: EpochMs) => `（${weekdayOf(time)}）`

/** From when to when, on one day or over midnight. */
export function spanText(start: EpochMs, end: EpochMs) {
  const from = formatTime(start, 'YYYY.MM.DD HH:mm')
  if (dayjs(start).isSame(end, 'day')) return `${from}-${formatTime(end, 'HH:mm')}${weekday(start)}`
  return `${from}${weekday(start)}- ${formatTime(end, 'YYYY.MM.DD HH:mm')}${weekday(end)}`
}

interface Fact {
  label: string
  value: string
}
const fact = (label: string, value: string): Fact => ({ label, value })

interface Facts {
  startTime?: EpochMs
  endTime?: EpochMs
  consumeTime?: EpochMs
  billId?: Id
  reservationId?: Id
  items?: { item?: { name?: string }[] }[]
  consult?: { id?: Id }
}

const systems = [
  'SERVICE_WARN', 'SERVICE_DANGER', 'SERVICE_CYCLE', 'RIGHTS', 'BIRTH', 'ITEM_CYCLE', 'GOODS_PURCHASE_CYCLE',
  'RIGHTS_REMIND', 'GRADE_REMIND', 'CONSULT_UNCOMPLETED',
]

/** What its card says of an action beside the paragraph of its reason. */
export function factsOfAction(action: CustomerAction): Fact[] {
  const facts = (factsOf(action) ?? {}) as Facts
  const { type, actionTime, createTs, createUser, finishTs, finishUser, actionStatus } = action
  if (type === 'RESERVATION') {
    const { startTime, endTime } = facts
    return [fact('时间', startTime && endTime ? `${formatTime(startTime, 'YYYY-MM-DD HH:mm')} - ${formatTime(endTime, 'HH:mm')}` : '--')]
  }
  if (tellsOfVisit(action)) return [fact('时间', formatTime(actionTime))]
  const item = facts.items?.[0]?.item?.[0]?.name ?? '--'
  return [
    ...(type === 'BIRTH' ? [fact('生日', formatTime(actionTime, 'MM-DD'))] : []),
    ...(type === 'ITEM_CYCLE' ? [fact('上次消耗时间', formatTime(facts.consumeTime)), fact('消耗项目', item)] : []),
    ...(type === 'GOODS_PURCHASE_CYCLE' ? [fact('上次购买时间', formatTime(facts.consumeTime)), fact('购买产品', item)] : []),
    ...(type === 'GRADE_REMIND' && facts.endTime ? [fact('升降级时间', formatTime(dayjs(facts.endTime).add(1, 'day')))] : []),
    fact('创建时间', formatTime(createTs)),
    ...(systems.includes(type) ? [] : [fact('创建人', createUser?.name || '--')]),
    ...(actionStatus === 'FINISHED' ? [fact('完成时间', formatTime(finishTs, 'HH:mm')), fact('完成人', finishUser || '--')] : []),
  ]
}

/** What else can be read about it. */
export function recordsOf(action: CustomerAction, customer?: Customer) {
  const { type, assessmentId, lastServiceBillId } = action
  const { billId, reservationId, consult } = (factsOf(action) ?? {}) as Facts
  const last = lastServiceBillId ?? customer?.lastServiceBillId
  const bills: Record<string, [string, Id | undefined]> = {
    ITEM_CYCLE: ['上次消费记录', billId],
    GOODS_PURCHASE_CYCLE: ['上次购买记录', billId],
    SERVICE_WARN: ['上次到店记录', last],
    SERVICE_DANGER: ['上次到店记录', last],
  }
  const [text, id] = bills[type] ?? ['查看消费详情', systems.includes(type) || type === 'ASSESSMENT' ? undefined : billId]
  return {
    bill: id ? { text, id } : undefined,
    review: type === 'ASSESSMENT' ? assessmentId : undefined,
    consult: type === 'CONSULT_UNCOMPLETED' ? consult?.id : undefined,
    booking: type === 'RESERVATION' ? reservationId : undefined,
  }
}

/** The booking that was made under an action, while it can still be changed. */
export function openBookingOf({ type, relatedId, relatedStatus }: ActionEventMapping, { actionStatus }: CustomerAction) {
  return type === 'RESERVATION' && relatedStatus === 'NORMAL' && actionStatus !== 'FINISHED' ? relatedId : undefined
}

const messageStates: Record<string, string> = { AUDIT_FINISHED: '发送成功', AUDIT_FAILED: '发送失败' }

/** What was done under an action. */
export function doneText({ type, ext = {}, relatedStatus }: ActionEventMapping): Fact {
  if (type === 'COUPON') return fact('赠送优惠券', `赠送${(ext.coupons ?? []).map(({ name }) => `${name} 优惠券`).join('、')}`)
  if (type === 'SMS') return fact('短信', `${ext.smsContent || '--'}（${messageStates[relatedStatus ?? ''] ?? '发送中'}）`)
  const { startTime, endTime, userName, property = [] } = ext.reservation ?? {}
  if (relatedStatus !== 'NORMAL' || !startTime || !endTime) return fact('预约到店', '')
  return fact('预约到店', [spanText(startTime, endTime), userName, property.map(({ name }) => name).join('、')].filter(Boolean).join(' '))
}
