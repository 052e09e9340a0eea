import type { Area } from '../area'
import { adviserPhaseRoutes } from './adviser-routes'
import { addAdviserTargets, addDayPlans } from './demo-adviser'
import { addDemoPlans } from './demo-plans'
import { addShopTargets } from './demo-shop'
import { monthPlanChangeRoutes } from './month-plan-change-routes'
import { monthPlanRoutes } from './month-plan-routes'
import { shopPhaseRoutes } from './shop-routes'

export const phasePlans: Area = {
  routes: [monthPlanRoutes, monthPlanChangeRoutes, adviserPhaseRoutes, shopPhaseRoutes],
  addDemoData(...given) {
    for (const addData of [addDemoPlans, addAdviserTargets, addDayPlans, addShopTargets]) addData(...given)
  },
}
