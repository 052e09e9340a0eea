import { splitTimeAgo } from '@/core/format/relative-time'
import { can, type Permission } from '@/core/metadata/permissions'
import type { CustomerDetail } from '@/core/records/customer'
import type { EpochMs, Id } from '@/core/wire'
import { money } from '@/core/format/amounts'
import { recordViews, tabCodes, type DetailPlace } from '../detail-tabs'

export interface Figure {
  label: string
  value: string
  unit?: string
  bill?: Id
  place?: DetailPlace
  edits?: boolean
}

const amountText = (fen?: number) => (typeof fen === 'number' && fen >= 0 ? money(fen) : '--')
const countText = (value?: number) => String(value ?? '--')

/**
 * Returns the figures about a customer that the user may see. The rate of kept bookings is "--" if it is 0, because the server sends 0 for
 * customers without bookings.
 */
export function listFigures(customer: CustomerDetail, now: EpochMs): Figure[] {
  const { consumeTotal, serviceAmount, reservationServiceNum, reservationServiceRate, consumeTimes, serviceCycle } = customer
  const ago = (time?: EpochMs) => (time ? splitTimeAgo(time, now) : ['--'])
  const [bought = '', boughtUnit] = ago(customer.lastConsumeTime)
  const [came = '', cameUnit] = ago(customer.lastServiceTime)
  const ifPermitted = (permission: Permission, ...figures: Figure[]) => (can(permission) ? figures : [])
  const records = { tab: tabCodes.records }
  const visits = { tab: tabCodes.dynamics }
  return [
    { label: '上次到店', value: came, unit: cameUnit, bill: customer.lastServiceBillId },
    ...ifPermitted('editCustomers', { label: '到店周期', value: countText(serviceCycle), unit: '天', edits: customer.isInvalid !== 'Y' }),
    ...ifPermitted(
      'seeCustomerTotals',
      { label: '现金总额', value: amountText(consumeTotal), place: records },
      { label: '消耗总额', value: amountText(serviceAmount), place: { tab: tabCodes.records, view: recordViews.consumption } },
    ),
    { label: '上次消费', value: bought, unit: boughtUnit, bill: customer.lastConsumeBillId },
    { label: '消费次数', value: countText(consumeTimes), unit: '次', place: records },
    { label: '到店预约数', value: countText(reservationServiceNum), place: visits },
    { label: '预约到店率', value: reservationServiceRate ? `${reservationServiceRate}%` : '--', place: visits },
  ]
}
