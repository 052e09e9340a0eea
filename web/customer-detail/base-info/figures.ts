import { can, type Permission } from '@/core/metadata/permissions'
import type { CustomerDetail } from '@/core/records/customer'
import type { EpochMs, Id } from '@/core/wire'
import { money } from '@/salon/bill/money'
import type { DetailPlace } from '../detail-tabs'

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
  /** What a tap leads to: a bill, or another tab of her page. */
  bill?: Id
  place?: DetailPlace
  edits?: boolean
}

const amount = (fen?: number) => (typeof fen === 'number' && fen >= 0 ? money(fen) : '--')
const count = (value?: number) => String(value ?? '--')

/** What there is to know of her at a glance: when she was here, what she brings, how reliably she comes. */
export function figuresOf(customer: CustomerDetail, now: EpochMs): Figure[] {
  const { consumeTotal, serviceAmount, reservationServiceNum, reservationServiceRate, consumeTimes, serviceCycle } = customer
  const [bought, boughtUnit] = formatElapsed(customer.lastConsumeTime, now)
  const [came, cameUnit] = formatElapsed(customer.lastServiceTime, now)
  const only = (permission: Permission, ...figures: Figure[]) => (can(permission) ? figures : [])
  const records = { tab: 2 }
  const visits = { tab: 3 }
  return [
    { label: '上次到店', value: came, unit: cameUnit, bill: customer.lastServiceBillId },
    ...only('editCustomers', { label: '到店周期', value: count(serviceCycle), unit: '天', edits: customer.isInvalid !== 'Y' }),
    ...only(
      'seeCustomerTotals',
      { label: '现金总额', value: amount(consumeTotal), place: records },
      { label: '消耗总额', value: amount(serviceAmount), place: { tab: 2, view: 3 } },
    ),
    { label: '上次消费', value: bought, unit: boughtUnit, bill: customer.lastConsumeBillId },
    { label: '消费次数', value: count(consumeTimes), unit: '次', place: records },
    { label: '到店预约数', value: count(reservationServiceNum), place: visits },
    { label: '预约到店率', value: reservationServiceRate ? `${reservationServiceRate}%` : '--', place: visits },
  ]
}
