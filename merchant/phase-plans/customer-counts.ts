import type { ShopMonthCounts } from '@/phase-plans/records/phase-report'
import type { EpochMs, Id } from '@/core/wire'
import type { Period } from '../salon/periods'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day } from '../salon/time'

interface CustomerVisits {
  customer: Customer
  /** Times of the visits before the end of the period. */
  visits: EpochMs[]
  isNewMember: boolean
}

/** A customer is about to be lost after the first number of days without a visit, and counts as lost after the second. */
const [absentFrom, lostFrom] = [60, 120]

/**
 * Tests whether a customer belongs to a kind. The kinds have the names of their targets. `until` is the end of the period, or
 * now.
 */
const kinds = {
  /** The customer came at least three times in the last 90 days. */
  viClk: ({ visits }, until) => visits.filter(time => time > until - 90 * day).length >= 3,
  viNewCustomer: ({ isNewMember }) => isNewMember,
  viYlsk: ({ visits }, until) => visits.length > 0 && daysSince(visits, until) > absentFrom && daysSince(visits, until) <= lostFrom,
  ViCsk: ({ visits }, until) => visits.length > 0 && daysSince(visits, until) > lostFrom,
  viXsq: ({ customer }) => !!customer.viTags?.includes('VI-XSQ'),
} satisfies Record<string, (customer: CustomerVisits, until: EpochMs) => boolean>
export type CustomerKind = keyof typeof kinds
export const customerKinds = Object.keys(kinds) as CustomerKind[]

const daysSince = (visits: EpochMs[], until: EpochMs) => (until - Math.max(...visits)) / day

/** Returns a shop's customers of each kind in a period. The lists of a future period are empty. */
export function classifyCustomers(salon: Salon, shopId: Id, { from, until }: Period): Record<CustomerKind, Customer[]> {
  const end = Math.min(until, Date.now())
  const byCustomer = salon.bills.groupBy(({ customerId }) => customerId)
  const known = salon.customers
    .where(each => each.shopId === shopId && each.isInvalid === 'N' && each.createTs < end && from < end)
    .map((customer): CustomerVisits => {
      const bills = (byCustomer.get(customer.id) ?? []).filter(
        ({ status, settledTime, submitTime }) => status === 'NORMAL' && settledTime && submitTime < end,
      )
      return {
        customer,
        visits: bills.filter(({ consumeList }) => consumeList.length).map(({ submitTime }) => submitTime),
        isNewMember: bills.some(bill => bill.isNewMember === 'Y' && bill.submitTime >= from),
      }
    })
  return Object.fromEntries(
    customerKinds.map(kind => [kind, known.filter(each => kinds[kind](each, end)).map(({ customer }) => customer)]),
  ) as Record<CustomerKind, Customer[]>
}

/** Returns the counts of a month in the format of the API: each kind with its target, and with the suffix "Kpi" its result. */
export const toMonthCounts = (
  customers: Record<CustomerKind, Customer[]>,
  targetOf: (kind: CustomerKind) => number,
): Omit<ShopMonthCounts, 'month'> =>
  Object.fromEntries(
    customerKinds.flatMap(kind => [
      [kind, targetOf(kind)],
      [`${kind}Kpi`, customers[kind].length],
    ]),
  )
