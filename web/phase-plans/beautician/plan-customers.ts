import type { SavedPlanLine } from '@/core/calls/phase-plans'
import type { Customer } from '@/core/records/customer'
import type { LineTargets, PlanLine } from '@/core/records/phase-plan'
import type { Fen, Id } from '@/core/wire'

/** A customer of a plan, as a list or an earlier plan has it. */
export type PlannedCustomer = Pick<PlanLine, 'customerId' | 'customer' | 'viTags'>

export const toPlannedCustomer = (customer: Customer): PlannedCustomer => ({ customerId: customer.id, customer, viTags: customer.viTags ?? [] })

interface Choice {
  /** The customers of the plan that the user goes on with. `undefined` for a new plan. */
  earlier?: readonly PlannedCustomer[]
  /** The customers on the pages that the user has seen. */
  seen: readonly PlannedCustomer[]
  /** The customers on the pages on which the user has planned one of them. */
  besidePlanned: readonly PlannedCustomer[]
  /** What is planned. */
  lines: readonly PlanLine[]
}

/**
 * Returns the customers of a plan, each once. A new plan contains all customers that the user has seen; one that the user goes on
 * with contains those it had, and the pages on which more was planned. Customers with a plan are always included.
 */
export function choosePlanCustomers({ earlier, seen, besidePlanned, lines }: Choice): PlannedCustomer[] {
  const chosen = new Map<Id, PlannedCustomer>()
  for (const customer of [...(earlier ?? seen), ...besidePlanned, ...lines]) if (!chosen.has(customer.customerId)) chosen.set(customer.customerId, customer)
  return [...chosen.values()]
}

export const targetsOf = (line: PlanLine): LineTargets => ({
  customerTimesKpi: line.customerTimesKpi?.target ?? 0, cashKpi: line.cashKpi?.target ?? 0, serviceKpi: line.serviceKpi?.target ?? 0,
})

export const sumTargets = (lines: readonly PlanLine[], name: 'cashKpi' | 'serviceKpi'): Fen => lines.reduce((sum, line) => sum + targetsOf(line)[name], 0)

/** The lines of a plan as they are sent. */
export function toSavedLines(customers: readonly PlannedCustomer[], lines: readonly PlanLine[]): SavedPlanLine[] {
  const byId = new Map(lines.map(line => [line.customerId, line]))
  return customers.map(({ customerId, customer, viTags }) => {
    const line = byId.get(customerId)
    if (!line) return { customerId, customer, viTags }
    const { ext, serviceExt, purpose, helper, remark } = line
    return { customerId, customer: line.customer ?? customer, viTags: line.viTags, kpi: targetsOf(line), ext, serviceExt, purpose, helper, remark }
  })
}
