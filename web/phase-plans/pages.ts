import type { PageEntries } from '@/core/router/page-entries'
import type { Id } from '@/core/wire'

/** Pages without an entry below don't exist yet. Tiles and push notifications already pass them these parameters. */
declare module '@/core/router/pages' {
  interface Pages {
    /** The user's own plan, or that of another beautician to approve. */
    beauticianPhase: { params: { ext?: { id?: Id; userId?: Id; type?: string; year?: number; month?: number } } }
  }
}

export const phasePlanPages = {
  adviserPhase: () => import('./adviser/adviser-phase.vue'),
  shopOwnerPlan: () => import('./shop-owner/shop-owner-plan.vue'),
  shopOwnerPhase: () => import('./shop-owner/shop-owner-phase.vue'),
} satisfies PageEntries
