import type { Area } from '../area'
import { adviserPhaseRoutes } from './adviser-routes'
import { addAdviserTargets, addDayPlans } from './demo-adviser'

export const phasePlans: Area = {
  routes: [adviserPhaseRoutes],
  addDemoData(...given) {
    for (const addData of [addAdviserTargets, addDayPlans]) addData(...given)
  },
}
