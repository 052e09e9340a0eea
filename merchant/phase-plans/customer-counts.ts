import type { ShopMonthCounts } from '@/core/records/phase-report'
import type { EpochMs, Id } from '@/core/wire'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day } from '../salon/time'
import type { Period } from './periods'

interface CustomerVisits {
  customer: Customer
  /** Times of the visits before the end of the period. */
  visits: EpochMs[]
  isNewMember: boolean
}

/** Days without a visit after which a customer is about to be lost, and after which the customer counts as lost. */
const [absentFrom, lostFrom] = [60, 120]

/** Which customers belong to a kind, by the name of its target. `until` is the end of the period, or now. */
const kinds = {
  /** Came at least three times in the last 90 days. */
  viClk: ({ visits }, until) => visits.filter(time => time > until - 90 * day).length >= 3,
  viNewCustomer: ({ isNewMember }) => isNewMember,
  viYlsk: ({ visits }, until) => visits.length > 0 && daysSince(visits, until) > absentFrom && daysSince(visits, until) <= lostFrom,
  ViCsk: ({ visits }, until) => visits.length > 0 && daysSince(visits, until) > lostFrom,
  viXsq: ({ customer }) => !!customer.viTags?.includes('VI-XSQ'),
} satisfies Record<string, (customer: CustomerVisits, until: EpochMs) => boolean>
export type CustomerKind = keyof typeof kinds
export const customerKinds = Object.keys(kinds) as CustomerKind[]

const daysSince = (visits: EpochMs[], until: EpochMs) => (until - Math.max(...visits)) / day

/** The shop's customers of each kind in a period; none if it hasn't begun. */
export function classifyCustomers(salon: Salon, shopId: Id, { from, until }: Period): Record<CustomerKind, Customer[]> {
  const end = Math.min(until, Date.now())
  const byCustomer = salon.bills.groupBy(({ customerId }) => customerId)
  const known = salon.customers
    .where(each => each.shopId === shopId && each.isInvalid === 'N' && each.createTs < end && from < end)
    .map((customer): CustomerVisits => {
      const bills = (byCustomer.get(customer.id) ?? []).filter(({ status, settledTime, submitTime }) => status === 'NORMAL' && settledTime && submitTime < end)
      return {
        customer,
        visits: bills.filter(({ consumeList }) => consumeList.length).map(({ submitTime }) => submitTime),
        isNewMember: bills.some(bill => bill.isNewMember === 'Y' && bill.submitTime >= from),
      }
    })
  return Object.fromEntries(customerKinds.map(kind =>
    [kind, known.filter(each => kinds[kind](each, end)).map(({ customer }) => customer)])) as Record<CustomerKind, Customer[]>
}

/** The fields of a month's counts: the target under the name of the kind, and the result. */
export const toCounts = (customers: Record<CustomerKind, Customer[]>, targetOf: (kind: CustomerKind) => number): Omit<ShopMonthCounts, 'month'> =>
  Object.fromEntries(customerKinds.flatMap(kind => [[kind, targetOf(kind)], [`${kind}Kpi`, customers[kind].length]]))
