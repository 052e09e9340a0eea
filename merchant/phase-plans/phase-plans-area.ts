import type { Area } from '../area'
import { adviserPhaseRoutes } from './adviser-routes'
import { addAdviserTargets, addDayPlans } from './demo-adviser'
import { addDemoPlans } from './demo-plans'
import { monthPlanRoutes } from './month-plan-routes'

export const phasePlans: Area = {
  routes: [monthPlanRoutes, adviserPhaseRoutes],
  addDemoData(...given) {
    for (const addData of [addDemoPlans, addAdviserTargets, addDayPlans]) addData(...given)
  },
}
