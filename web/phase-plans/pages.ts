import type { Id } from '@/core/wire'

/** These pages don't exist yet. Tiles and push notifications already pass them these parameters. */
declare module '@/core/router/pages' {
  interface Pages {
    /** The user's own plan, or that of another beautician to approve. */
    beauticianPhase: { params: { ext?: { id?: Id; userId?: Id; type?: string; year?: number; month?: number } } }
    adviserPhase: { params: { shopId?: Id } }
    shopOwnerPlan: { params: { shopId?: Id } }
    shopOwnerPhase: { params: { shopId?: Id } }
  }
}
