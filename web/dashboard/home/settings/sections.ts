import { can } from '@/core/metadata/permissions'
import { isHeadOffice, overseesStaff } from '@/core/metadata/roles'
import type { ManagerRole } from '@/core/records/staff'
import { asSent, dictionary, list } from '@/core/request/shape'
import type { Id } from '@/core/wire'
import { storedValue } from '@/core/stored-value'

/** A section of the home page. `showSwitch` tells whether the user has switched it on. */
export interface ModuleSortEntry {
  key: string
  name: string
  showSwitch: boolean
}

const defaultSections = { kpi: '业绩', todo: '待办', push: '动态', event: '事件', audit: '审计' }
const defaultOrder: ModuleSortEntry[] = Object.entries(defaultSections).map(([key, name]) => ({ key, name, showSwitch: true }))

export const allowedSections = (role?: ManagerRole): Record<string, boolean> => ({
  kpi: can('seeKpis'),
  todo: can('openTodos') && !isHeadOffice(role),
  push: can('openNotifications'),
  event: can('seeEvents'),
  audit: overseesStaff(role),
})

const stored = storedValue('homeModuleSort', dictionary(list(asSent<ModuleSortEntry>)))

/**
 * Returns the user's order of the sections, or the default order. Computed values that use the result are updated when `saveSectionOrder`
 * changes the order.
 */
export function getSectionOrder(userId: Id = 0): ModuleSortEntry[] {
  const own = stored.read()?.[userId]
  return own?.length ? own : defaultOrder
}

/** Stores the user's order of the sections. Also deletes the order of any other user, because the phone keeps only one. */
export const saveSectionOrder = (userId: Id, order: ModuleSortEntry[]) => stored.write({ [userId]: order })
