import type { DemoStep } from '../demo/step'
import { addUp } from '../salon/figures'
import { classifyCustomers, customerKinds } from './customer-counts'
import { monthOf, monthText } from './periods'
import { shopTargetKey } from './shop-routes'
import { storeTarget } from './targets'

const thousandYuan = 100_000

/** Sets each shop's targets of the last month and the current one a little above the month before. */
export const addShopTargets: DemoStep = (salon, random, now) => {
  for (const { id: shopId } of salon.shops) {
    for (const ago of [1, 0]) {
      const [before, month] = [monthOf(now, -ago - 1), monthText(monthOf(now, -ago).from)]
      const { cash, consume } = addUp(salon.bills.values(), { shopId, ...before })
      for (const [name, result] of [['cash', cash], ['service', consume]] as const) {
        storeTarget(salon, shopTargetKey(shopId, month, name), Math.max(1, Math.round((result * random.between(95, 120)) / 100 / thousandYuan)) * thousandYuan)
      }
      const customers = classifyCustomers(salon, shopId, before)
      for (const kind of customerKinds) {
        // Fewer customers are to be lost.
        const rate = kind === 'viYlsk' || kind === 'ViCsk' ? random.between(80, 95) : random.between(100, 120)
        storeTarget(salon, shopTargetKey(shopId, month, kind), Math.max(1, Math.round((customers[kind].length * rate) / 100)))
      }
    }
  }
}
