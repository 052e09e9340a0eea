import { isBeautician } from '@/core/metadata/roles'
import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readId, readNumber, readRecord } from '@/core/router/readers'
import type { Id } from '@/core/wire'

interface PlanNotice {
  id?: Id
  userId?: Id
  type?: string
  year?: number
  month?: number
}

declare module '@/core/router/pages' {
  interface Pages {
    /** Opens the user's own plan or, if `ext` is the subject of a notification, another beautician's plan for approval. */
    beauticianPhase: { params: { ext?: PlanNotice } }
  }
}

export const phasePlanPages = {
  beauticianPhase: {
    load: () => import('./month-plan/beautician-phase.vue'),
    reads: { ext: readRecord<PlanNotice>({ id: readId, userId: readId, year: readNumber, month: readNumber }) },
  },
  jurisdictionPhase: () => import('./manager/jurisdiction-phase.vue'),
  adviserPhase: () => import('./adviser/adviser-phase.vue'),
  shopOwnerPlan: () => import('./shop-owner/shop-owner-plan.vue'),
  shopOwnerPhase: () => import('./shop-owner/shop-owner-phase.vue'),
} satisfies PageEntries

export const phasePlanOpenings: AreaOpenings = {
  tiles: {
    beautician: ({ managerRole }) => ({ name: isBeautician(managerRole) ? 'beauticianPhase' : 'jurisdictionPhase' }),
    adviserPhase: () => ({ name: 'adviserPhase' }),
    shopOwnerPlan: () => ({ name: 'shopOwnerPlan' }),
    shopOwnerPhase: () => ({ name: 'shopOwnerPhase' }),
  },
  pushModules: { VI_MONTH_KPI: ({ ext }) => ({ name: 'beauticianPhase', params: { ext } }) },
}
