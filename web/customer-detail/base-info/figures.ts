import type { CustomerDetail } from '@/core/records/customer'
import { metadata } from '@/core/services'
import { fenToYuan } from '@/core/format/money'
import type { EpochMs, Id } from '@/core/wire'

/** How long ago something was, its number apart from its unit. */
export function formatElapsed(time: EpochMs | undefined, now: EpochMs): [number: string, unit: string] {
  if (!time) return ['--', '']
  const minutes = Math.floor((now - time) / 60_000)
  const days = Math.floor(minutes / 1440)
  const steps: [number, number, string][] = [
    [Math.floor(days / 30), 12, '月前'], [days, 30, '天前'], [Math.floor(minutes / 60), 23, '小时前'], [minutes, 59, '分钟前'],
  ]
  if (minutes < 1) return ['', '刚刚']
  const [value, , unit] = steps.find(([value, most]) => value >= 1 && value <= most) ?? [Math.floor(days / 360), 0, '年前']
  return [String(value), unit]
}

export interface Figure {
  label: string
  value: string
  unit?: string
  bill?: Id
  edits?: boolean
}

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 })
const money = (fen?: number) => (typeof fen === 'number' && fen >= 0 ? `¥${grouped.format(fenToYuan(fen))}` : '--')
const count = (value?: number) => (value === undefined || value === null ? '--' : String(value))

/** What there is to know of her at a glance: what she brings, and when she was here. */
export function figuresOf(customer: CustomerDetail, now: EpochMs): Figure[] {
  const { consumeTotal, serviceAmount, reservationServiceNum, reservationServiceRate, consumeTimes, serviceCycle } = customer
  const [bought, boughtUnit] = formatElapsed(customer.lastConsumeTime, now)
  const [came, cameUnit] = formatElapsed(customer.lastServiceTime, now)
  const seesMoney = metadata.getConfig('MGK044')
  return [
    ...(seesMoney ? [{ label: '现金总额', value: money(consumeTotal) }, { label: '消耗总额', value: money(serviceAmount) }] : []),
    { label: '上次到店', value: came, unit: cameUnit, bill: customer.lastServiceBillId },
    { label: '上次消费', value: bought, unit: boughtUnit, bill: customer.lastConsumeBillId },
    { label: '消费次数', value: count(consumeTimes), unit: '次' },
    { label: '到店预约数', value: count(reservationServiceNum) },
    { label: '预约到店率', value: reservationServiceRate ? `${reservationServiceRate}%` : '--' },
    ...(metadata.getConfig('GK105') ? [{ label: '到店周期', value: count(serviceCycle), unit: '天', edits: customer.isInvalid !== 'Y' }] : []),
  ]
}
