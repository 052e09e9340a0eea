import type { EpochMs, Id } from '@/core/wire'
import type { Staff } from './records'
import type { Table } from './table'

/** Tests whether an employee owns a shop. Other employees of shops have positions, and head office has no shop. */
export const isShopOwner = ({ shopId, levels }: Staff) => !!shopId && !levels.length

export const findShopOwner = (staff: Table<Staff>, shopId: Id) => staff.where(each => isShopOwner(each) && each.shopId === shopId).at(0)

/** Tests whether an employee was still employed at this time or later. Figures of a past month include those who have left since. */
export const wasEmployedAfter = ({ status, disabledDate = 0 }: Staff, time: EpochMs) => status === 'NORMAL' || disabledDate > time

/** Returns a function that finds an employee by shop and number. Numbers are only unique within a shop. */
export function findByNo(staff: Table<Staff>) {
  const known = new Map(staff.toJSON().map(each => [`${each.shopId}-${each.no}`, each]))
  return (shopId?: Id | null, no?: string | null) => known.get(`${shopId}-${no}`)
}
