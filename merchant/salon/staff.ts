import type { EpochMs, Id } from '@/core/wire'
import type { Staff } from './records'
import type { Table } from './table'

/** Whether an employee owns a shop: other employees of shops have positions, and employees of head office have no shop. */
export const isShopOwner = ({ shopId, levels }: Staff) => !!shopId && !levels.length

export const findShopOwner = (staff: Table<Staff>, shopId: Id) =>
  staff.where(each => isShopOwner(each) && each.shopId === shopId && each.status === 'NORMAL').at(0)

/** Figures of a past month include employees who have left since. */
export const wasEmployedAfter = ({ status, disabledDate = 0 }: Staff, time: EpochMs) => status === 'NORMAL' || disabledDate > time

/** Staff numbers are only unique within a shop. The returned function doesn't find employees who are added later. */
export function createStaffFinder(staff: Table<Staff>) {
  const known = new Map(staff.toJSON().map(each => [`${each.shopId}-${each.no}`, each]))
  return (shopId?: Id | null, no?: string | null) => known.get(`${shopId}-${no}`)
}
