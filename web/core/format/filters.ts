import { can } from '../metadata/permissions'
import { useModel } from '../metadata/use-model'
import type { Fen, Yuan } from '../wire'
import { formatTime, type Time } from './dates'
import { moneyMultiply } from './money'

export const CouponType = { money: 'MONEY', random: 'RANDOM', discount: 'DISCOUNT' } as const

export const MallOrderStatus = {
  normal: 'NORMAL',
  created: 'CREATED',
  used: 'USED',
  un_use: 'UN_USE',
  refunded: 'REFUNDED',
  refund_error: 'REFUND_ERROR',
  success: 'SUCCESS',
  closed: 'CLOSED',
  processing: 'PROCESSING',
} as const

export const ActivityType = {
  normal: 'NORMAL',
  groupBuying: 'GROUP_BUYING',
  rush: 'RUSH',
  invite: 'INVITE',
  integral: 'INTEGRAL',
} as const

export const CouponActivityKind = { GROUP_BUYING: 'GROUP_BUYING', SUBTRACT_COUPON: 'SUBTRACT_COUPON' } as const

interface CouponAmounts {
  type?: string
  /** Fen; for a discount hundredths of a tenth: 850 is 8.5折. */
  amount?: Fen
  randomMin?: Fen
  randomMax?: Fen
}

interface MallOrder {
  status?: string
  refundStatus?: string
  writeoffStatus?: string
  groupBuyingId?: unknown
  groupBuyingStatus?: string
}

const payChannels: [prefix: string, name: string][] = [
  ['SQB', '收钱吧'],
  ['JDPAY', '京东聚合'],
  ['yuansfer', 'Yuansfer'],
  ['DVN', 'Dovrano'],
  ['DLB', '哆啦宝'],
]

const statusTexts: Record<string, string> = { NORMAL: '正常', DISABLE: '已停用', DELETED: '已删除' }
const refundTexts: Record<string, string> = { REFUNDED: '已退款', REFUND_ERROR: '退款失败', PROCESSING: '退款中' }
const orderTexts: Record<string, string> = { CREATED: '待支付', SUCCESS: '未使用', CLOSED: '已关闭', REFUNDED: '已退款' }

const green = '#71D187'
const red = '#E82742'
const orange = '#FEA873'
const dark = '#333333'

/** A Chinese character is as wide as two Latin ones. */
const widthOf = (character: string) => (character.codePointAt(0)! > 255 ? 2 : 1)

/** How many characters come before the one at which the text gets too wide; nothing when it fits. */
function overflow(characters: string[], isTooWide: (width: number) => boolean) {
  let width = 0
  const at = characters.findIndex(character => isTooWide((width += widthOf(character))))
  return at < 0 ? undefined : at
}

function groupBuying({ groupBuyingStatus, writeoffStatus }: MallOrder): [text: string, colour: string] {
  if (groupBuyingStatus === 'SUCCESS') return writeoffStatus === 'Y' ? ['已成团已使用', dark] : ['已成团未使用', green]
  if (groupBuyingStatus === 'PROCESSING') return ['团购中', orange]
  if (groupBuyingStatus === 'CREATED') return ['团购未支付', orange]
  return ['到期未成团', dark]
}

/** An order's status in words and its colour. A used order reads so whatever became of its refund. */
function mallOrderStatus(order: MallOrder): [text: string, colour: string] {
  const { status = '', refundStatus = '', writeoffStatus } = order
  const refund = refundTexts[refundStatus]
  if (!refund && order.groupBuyingId) return groupBuying(order)
  if (writeoffStatus === 'Y') return ['已使用', dark]
  if (refund) return [refund, red]
  const isRefund = refundStatus && refundStatus !== 'NORMAL'
  return [orderTexts[status] ?? status, isRefund && status !== 'SUCCESS' ? red : green]
}

/** How values read on every page. */
export const filters = {
  /** Only numbers are amounts: anything else is 0. */
  toYuan(value: unknown, divisor = 100, decimals = 2): Yuan {
    const yuan = typeof value === 'number' ? Number((value / divisor).toFixed(decimals)) : 0
    return Number.isFinite(yuan) ? yuan + 0 : 0
  },

  /** A mobile as far as the person may see it. */
  hideMobile<Mobile>(mobile: Mobile): Mobile | string {
    if (can('seeOnlyMaskedMobileNumbers')) return '*****'
    if (can('seeMobileNumbers') || (typeof mobile !== 'string' && typeof mobile !== 'number')) return mobile
    const text = String(mobile)
    return text.length < 4 ? mobile : `${text.slice(0, 3)}****${text.slice(7)}`
  },

  /** A customer's mobile as a page may show it: not at all, unless the merchant lets its staff see mobiles. */
  showMobile(mobile?: string) {
    const [config] = useModel('merchantConfig').value
    return config?.isMobileUnvisable === 'N' ? filters.hideMobile(mobile ?? '') : ''
  },

  filterPayChannel: (channel?: string | null) => payChannels.find(([prefix]) => channel?.startsWith(prefix))?.[1] ?? '',

  formatStatus: (status?: string | null) => statusTexts[status ?? ''] ?? '',

  /** Cuts a text to a width counted in Latin characters. */
  substringByByte(text: string | null | undefined, maximum: number) {
    const characters = [...(text ?? '')]
    const end = overflow(characters, width => width > maximum)
    return end ? `${characters.slice(0, end).join('')}...` : (text ?? '')
  },

  /** Cuts a text to the lines that a width has room for. */
  longTextHide(text: string, size: number, width: number, unit = 20, factor = 12) {
    const characters = [...text]
    const end = overflow(characters, taken => ((taken / 2) * factor) / size > Math.trunc(width / unit))
    return end === undefined ? text : `${characters.slice(0, Math.max(0, end - 3)).join('')}...`
  },

  emptyValue: <Value>(value: Value) => value || '--',

  /** No value gives today: ask first whether there is one, or use `formatTime`. */
  formatDate: (value?: Time | null, pattern?: string) => formatTime(value ?? Date.now(), pattern, ''),

  formatCouponType({ type, amount, randomMin, randomMax }: CouponAmounts, short = false) {
    const yuan = (fen?: Fen) => moneyMultiply(fen, 0.01)
    if (type === CouponType.random && !short) return `${yuan(randomMin)}~${yuan(randomMax)}元随机`
    if (type === CouponType.money || type === CouponType.random) return `${yuan(amount)}元${short ? '' : '定额'}`
    return type === CouponType.discount ? `${yuan(amount)}折` : ''
  },

  /** An order's status, or with the flag its colour. */
  formatMallOrderStatus: (order: MallOrder, colour = false) => mallOrderStatus(order)[colour ? 1 : 0],
}

export type FilterSet = typeof filters
