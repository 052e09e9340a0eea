import { defineAsyncComponent } from 'vue'
import type { EntranceCode } from '@/core/records/attendance'
import { showFailure } from '@/kit/requests/show-failure'

/** Checks the user in or out with the scanned code of a shop's entrance, and shows the result. Returns whether it was recorded. */
export async function checkIn(code: EntranceCode): Promise<boolean> {
  const module = await showFailure(import('./check-in/check-in'))
  return !!module && module.checkIn(code)
}

// Exported for the gallery of components (`web/gallery/`).
export const AttendInfo = defineAsyncComponent(() => import('./day-marks/attend-info.vue'))
export type { AttendanceDay } from './day-marks/marks'
