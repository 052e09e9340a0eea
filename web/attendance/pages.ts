import { servesCustomers } from '@/core/metadata/roles'
import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readId, readShopId, readTimestamp } from '@/core/router/readers'
import type { EpochMs, Id } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    /** The shop whose roster is shown first; 0 is head office. */
    attendanceRoster: { params: { shopId?: Id } }
    attendanceNote: {
      params: {
        /** The employee's shop, by default the user's; 0 is head office. */
        shopId?: Id
        /** The employee whose month is shown, by default the user. */
        userId?: Id
        /** Any time in the month that is shown first; by default today. */
        startTime?: EpochMs
      }
    }
    /** The shop whose shifts are edited; 0 is head office. */
    attendanceSetClass: { params: { currentShopId?: Id } }
  }
}

export const attendancePages = {
  attendanceSetClass: { load: () => import('./shift-settings/shift-settings-page.vue'), reads: { currentShopId: readShopId } },
  attendanceRoster: { load: () => import('./roster/roster-page.vue'), reads: { shopId: readShopId } },
  attendanceNote: {
    load: () => import('./month/month-page.vue'),
    reads: { shopId: readShopId, userId: readId, startTime: readTimestamp },
  },
} satisfies PageEntries

export const attendanceOpenings: AreaOpenings = {
  tiles: {
    attendance: ({ managerRole }, shopId) => ({
      name: servesCustomers(managerRole) ? 'attendanceNote' : 'attendanceRoster',
      params: { shopId },
    }),
  },
}
