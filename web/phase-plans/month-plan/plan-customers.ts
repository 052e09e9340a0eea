import type { Customer } from '@/core/records/customer'
import type { LineTargets, PlanLine, SavedPlanLine } from '../records/phase-plan'
import type { Fen, Id } from '@/core/wire'

export type PlannedCustomer = Pick<PlanLine, 'customerId' | 'customer' | 'viTags'>

export const toPlannedCustomer = (customer: Customer): PlannedCustomer => ({
  customerId: customer.id,
  customer,
  viTags: customer.viTags ?? [],
})

interface Choice {
  /** The customers of the plan that the user continues; `undefined` for a new plan. */
  earlier?: readonly PlannedCustomer[]
  seen: readonly PlannedCustomer[]
  /** All customers on the pages of the list that contain a planned customer. */
  onPlannedPages: readonly PlannedCustomer[]
  lines: readonly PlanLine[]
}

/**
 * Returns the customers to save with a plan, each once. A new plan includes all customers that the user has seen; a plan that was saved
 * before keeps its customers.
 */
export function choosePlanCustomers({ earlier, seen, onPlannedPages, lines }: Choice): PlannedCustomer[] {
  const chosen = new Map<Id, PlannedCustomer>()
  for (const customer of [...(earlier ?? seen), ...onPlannedPages, ...lines])
    if (!chosen.has(customer.customerId)) chosen.set(customer.customerId, customer)
  return [...chosen.values()]
}

const targetsOf = (line: PlanLine): LineTargets => ({
  customerTimesKpi: line.customerTimesKpi?.target ?? 0,
  cashKpi: line.cashKpi?.target ?? 0,
  serviceKpi: line.serviceKpi?.target ?? 0,
})

export const sumTargets = (lines: readonly PlanLine[], name: 'cashKpi' | 'serviceKpi'): Fen =>
  lines.reduce((sum, line) => sum + targetsOf(line)[name], 0)

export function toSavedLines(customers: readonly PlannedCustomer[], lines: readonly PlanLine[]): SavedPlanLine[] {
  const byId = new Map(lines.map(line => [line.customerId, line]))
  return customers.map(({ customerId, customer, viTags }) => {
    const line = byId.get(customerId)
    if (!line) return { customerId, customer, viTags }
    const { id: _id, customerTimesKpi: _times, cashKpi: _cash, serviceKpi: _service, ...planned } = line
    return { ...planned, customer: line.customer ?? customer, kpi: targetsOf(line) }
  })
}
