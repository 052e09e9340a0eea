import type { KpiCode } from '@/core/records/kpi'
import { addUp, type Scope } from '../salon/figures'
import type { Bill } from '../salon/records'

export const kpiCodes: KpiCode[] = [
  'CASH',
  'CONSUME',
  'CARD',
  'CUSTOMER_COUNT',
  'CUSTOMER_TIMES',
  'CUSTOMER_DEVELOP',
  'CUSTOMER_HOLD',
  'PROPERTY_COUNT',
]

/** Calculates the results that are compared with targets. Amounts are in yuan, unlike those of `addUp`. */
export function measureKpis(bills: Bill[], scope: Scope): Record<KpiCode, number> {
  const figures = addUp(bills, scope)
  return {
    CASH: figures.cash / 100,
    CONSUME: figures.consume / 100,
    CARD: figures.card / 100,
    CUSTOMER_COUNT: figures.customerCount,
    CUSTOMER_TIMES: figures.customerTimes,
    CUSTOMER_DEVELOP: figures.customerDevelop,
    CUSTOMER_HOLD: figures.customerHold,
    PROPERTY_COUNT: figures.propertyCount,
  }
}
