import type { DemoStep } from '../demo/step'
import { formatMonth, getMonth } from '../salon/periods'
import { classifyCustomers, customerKinds } from './customer-counts'
import { createShopTargetKey } from './shop-routes'
import { storePhaseTarget } from './targets'

/**
 * Sets how many customers of each kind the shops should have this month and last month. Sets no targets for sales and services, so that
 * these are the sums of the employees' targets.
 */
export const addShopTargets: DemoStep = (salon, random, now) => {
  for (const { id: shopId } of salon.shops) {
    for (const ago of [1, 0]) {
      const [before, month] = [getMonth(now, -ago - 1), formatMonth(getMonth(now, -ago).from)]
      const customers = classifyCustomers(salon, shopId, before)
      for (const kind of customerKinds) {
        // For customers who have stopped coming, the target is below the last result.
        const rate = kind === 'viYlsk' || kind === 'ViCsk' ? random.between(80, 95) : random.between(100, 120)
        storePhaseTarget(salon, createShopTargetKey(shopId, month, kind), Math.max(1, Math.round((customers[kind].length * rate) / 100)))
      }
    }
  }
}
