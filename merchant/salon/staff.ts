import type { Id } from '@/core/wire'
import type { Staff } from './records'
import type { Table } from './table'

/** Returns a function that finds an employee by shop and number. Numbers are only unique within a shop. */
export function findByNo(staff: Table<Staff>) {
  const known = new Map(staff.toJSON().map(each => [`${each.shopId}-${each.no}`, each]))
  return (shopId?: Id | null, no?: string | null) => known.get(`${shopId}-${no}`)
}
