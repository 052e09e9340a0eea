import type { DemoStep } from '../demo/step'
import { addUp } from '../salon/figures'
import { formatMonth, getMonth } from '../salon/periods'
import { classifyCustomers, customerKinds } from './customer-counts'
import { createShopTargetKey } from './shop-routes'
import { storePhaseTarget } from './targets'

const thousandYuan = 100_000

export const addShopTargets: DemoStep = (salon, random, now) => {
  for (const { id: shopId } of salon.shops) {
    for (const ago of [1, 0]) {
      const [before, month] = [getMonth(now, -ago - 1), formatMonth(getMonth(now, -ago).from)]
      const { cash, consume } = addUp(salon.bills.values(), { shopId, ...before })
      for (const [name, result] of [
        ['cash', cash],
        ['service', consume],
      ] as const) {
        storePhaseTarget(
          salon,
          createShopTargetKey(shopId, month, name),
          Math.max(1, Math.round((result * random.between(95, 120)) / 100 / thousandYuan)) * thousandYuan,
        )
      }
      const customers = classifyCustomers(salon, shopId, before)
      for (const kind of customerKinds) {
        // For customers who have stopped coming, the target is below the last result.
        const rate = kind === 'viYlsk' || kind === 'ViCsk' ? random.between(80, 95) : random.between(100, 120)
        storePhaseTarget(salon, createShopTargetKey(shopId, month, kind), Math.max(1, Math.round((customers[kind].length * rate) / 100)))
      }
    }
  }
}
