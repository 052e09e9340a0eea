import { formatTime } from '@/core/format/dates'
import { twoDigits } from '@/core/format/values'
import type { EarningRecord, EarningType } from '../records/promotion'
import type { EpochMs, Fen } from '@/core/wire'
import { money } from '@/core/format/amounts'

type Tone = 'main' | 'ok' | 'warn' | 'info' | undefined
interface Mark {
  text: string
  tone?: Tone
}

const recentTime = 48 * 3_600_000

const channels: Partial<Record<EarningType, Mark>> = {
  MALL_ITEM: { text: '推广', tone: 'info' },
  BUY_PRESENT: { text: '邀客', tone: 'ok' },
  BUY_PRESENT_USER: { text: '邀客', tone: 'ok' },
  FREE_PRESENT: { text: '邀客', tone: 'ok' },
  FREE_PRESENT_USER: { text: '邀客', tone: 'ok' },
  WEBCAST_PURCHASE: { text: '直播', tone: 'info' },
}

export const marketingMarks: Record<string, Mark> = {
  GROUP_BUYING: { text: '拼团', tone: 'info' },
  RUSH: { text: '秒杀', tone: 'warn' },
  INVITE: { text: '邀客', tone: 'ok' },
}

const isWithdrawal = ({ type }: EarningRecord) => type === 'WITHDRAW'

function stateOf(record: EarningRecord): Mark | undefined {
  if (record.status === 'HISTORY') return { text: isWithdrawal(record) ? '提现失败' : '已退单' }
  if (record.status === 'PROCESSING') return { text: '提现中', tone: 'info' }
  if (record.mode === 'ROLLBACK') return isWithdrawal(record) ? { text: '提现失败退款' } : { text: '退单取消收益' }
}

/**
 * Returns by how much a record changes the balance: negative for withdrawals and cancelled earnings, positive for earnings and refunded
 * withdrawals.
 */
const signedAmount = ({ balance = NaN, ...record }: EarningRecord): Fen =>
  isWithdrawal(record) === (record.mode === 'ROLLBACK') ? balance : -balance

const payoutNotes = { PROCESSING: '到账后通知您', HISTORY: '已退回可提现金额', NORMAL: '微信钱包' }

const quote = (name?: string) => (name ? `「${name}」` : '')

function describeOrder({ type, orderItem = {}, status, mode }: EarningRecord): string[] {
  const { name, mallItemName, userProfitSceneBody } = orderItem
  switch (type) {
    case 'WITHDRAW':
      return [payoutNotes[mode === 'ROLLBACK' ? 'HISTORY' : status] ?? '']
    case 'BUY_PRESENT':
    case 'BUY_PRESENT_USER':
      return [`购买礼包${quote(name)}`]
    case 'FREE_PRESENT':
    case 'FREE_PRESENT_USER':
      return [`免费领取${quote(name) || '礼包'}`]
    case 'WEBCAST_PURCHASE':
      return [`购买${quote(mallItemName) || '商品'}`, `通过${quote(userProfitSceneBody?.roomTitle)}直播间购买`]
    default:
      return mallItemName ? [`购买${quote(mallItemName)}`] : []
  }
}

export function describeEarning(record: EarningRecord, now: EpochMs) {
  const amount = signedAmount(record)
  const isVoid = record.status === 'HISTORY'
  const state = stateOf(record)
  const { marketingType = '' } = record.orderItem ?? {}
  return {
    customer: isWithdrawal(record) ? undefined : record.sourceCustomer,
    lines: describeOrder(record),
    state,
    marketing: marketingType !== 'INVITE' && Object.hasOwn(marketingMarks, marketingType) ? marketingMarks[marketingType] : undefined,
    channel: channels[record.type],
    /** With "+" or "-", except for cancelled orders and failed payouts. */
    amount: isVoid ? money(record.balance) : `${amount > 0 ? '+' : '-'}${money(Math.abs(amount))}`,
    look: isVoid ? 'void' : amount < 0 ? 'outgoing' : '',
    time: formatTime(record.consumeTime, 'YYYY-MM-DD HH:mm'),
    isRecent: !state && !!record.consumeTime && now - record.consumeTime < recentTime,
  }
}

/** Splits an amount for display, such as 128650 fen into "1,286" (`whole`) and ".50" (`cents`). `cents` is empty for whole amounts. */
export function splitAmount(fen: Fen) {
  const cents = Math.abs(fen) % 100
  const whole = (Math.abs(fen) - cents) / 100
  return { whole: `${fen < 0 ? '-' : ''}${money(whole * 100).slice(1)}`, cents: cents ? `.${twoDigits(cents)}` : '' }
}
