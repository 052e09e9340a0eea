import type { KpiCode } from '@/core/records/kpi'
import type { PlanFigure, PlanKpi, PlanTargets } from '@/phase-plans/records/phase-plan'
import { addUp, type Scope } from '../salon/figures'
import type { Bill } from '../salon/records'

export const kpiCodes: Record<PlanKpi, KpiCode> = {
  cashKpi: 'CASH',
  serviceKpi: 'CONSUME',
  customerCountKpi: 'CUSTOMER_COUNT',
  customerTimesKpi: 'CUSTOMER_TIMES',
  newCustomerKpi: 'CUSTOMER_HOLD',
}
export const planKpis = Object.keys(kpiCodes) as PlanKpi[]

/**
 * Returns the results of the employees in `scope`, with amounts in fen. `bills` can also contain bills of other periods, shops and
 * employees, which don't count.
 */
export function measurePlanFigures(bills: Iterable<Bill>, scope: Scope): PlanTargets {
  const { cash, consume, customerCount, customerTimes, customerHold } = addUp(bills, scope)
  return {
    cashKpi: cash,
    serviceKpi: consume,
    customerCountKpi: customerCount,
    customerTimesKpi: customerTimes,
    newCustomerKpi: customerHold,
  }
}

/** KPIs for which a plan contains targets for each customer. */
export const lineKpis = ['cashKpi', 'serviceKpi', 'customerTimesKpi'] as const satisfies PlanKpi[]

export const compareFigures = <Name extends PlanKpi>(
  names: readonly Name[],
  targets: Partial<PlanTargets> | undefined,
  results: PlanTargets,
) => Object.fromEntries(names.map(name => [name, { target: targets?.[name], actual: results[name] }])) as Record<Name, PlanFigure>
export const comparePlanFigures = (targets: Partial<PlanTargets>, results: PlanTargets) => compareFigures(planKpis, targets, results)
