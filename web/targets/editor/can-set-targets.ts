import { getNow } from '@/core/format/clock'
import { monthOf, monthsBetween, type Month } from '@/core/format/month'
import { can } from '@/core/metadata/permissions'
import { isBeautician } from '@/core/metadata/roles'
import type { ManagerRole } from '@/core/records/staff'

/**
 * Whether the user may set employees' targets for a month, which must not be over. The server only checks the permission
 * (`merchant/targets/set-target-routes.ts`).
 */
export const canSetTargets = (role: ManagerRole | undefined, month: Month) =>
  can('setTargets') && !isBeautician(role) && monthsBetween(monthOf(getNow()), month) >= 0
