import { isRecord } from '@/core/json'
import type { Id } from '@/core/wire'
import { storedValue } from './stored-value'

/** A section of home, switched on or off. */
export interface ModuleSortEntry {
  key: string
  name: string
  showSwitch: boolean
}

const names = { kpi: '业绩', todo: '待办', push: '动态', event: '事件', audit: '审计' }
const usualOrder: ModuleSortEntry[] = Object.entries(names).map(([key, name]) => ({ key, name, showSwitch: true }))

const stored = storedValue('homeModuleSort')

/** All sections in the user's order, or in the usual one. Reactive. */
export function readSectionOrder(userId: Id = 0): ModuleSortEntry[] {
  const orders = stored.read()
  const own = isRecord(orders) && orders[userId]
  return Array.isArray(own) && own.length ? own : usualOrder
}

/** The phone stores the order of one user. */
export const saveSectionOrder = (userId: Id, order: ModuleSortEntry[]) => stored.write({ [userId]: order })
