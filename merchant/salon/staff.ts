import type { EpochMs, Id } from '@/core/wire'
import type { Staff } from './records'
import type { Table } from './table'

/** Whether an employee owns a shop: other employees of shops have positions, and employees of head office have no shop. */
export const isShopOwner = ({ shopId, levels }: Staff) => !!shopId && !levels.length

export const findShopOwner = (staff: Table<Staff>, shopId: Id) =>
  staff.where(each => isShopOwner(each) && each.shopId === shopId && each.status === 'NORMAL').at(0)

/**
 * Whether an employee still worked for the merchant at this time or later. Figures of a past month include employees who have left since.
 */
export const wasEmployedAfter = ({ status, disabledDate = 0 }: Staff, time: EpochMs) => status === 'NORMAL' || disabledDate > time

/**
 * Returns a function that finds an employee by shop and staff number, because the number is only unique within a shop. The function doesn't
 * find employees who are added later.
 */
export function createStaffFinder(staff: Table<Staff>) {
  const known = new Map(staff.toJSON().map(each => [`${each.shopId}-${each.no}`, each]))
  return (shopId?: Id | null, no?: string | null) => known.get(`${shopId}-${no}`)
}
