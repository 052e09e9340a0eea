import type { Shop } from '../records/shop'
import type { Position, PositionNo } from '../records/staff'
import type { Id } from '../wire'

export type PositionNames = Record<PositionNo, string>

const defaultNames: PositionNames = { FIRST: '顾问', SECOND: '美容师' }

/** Returns the names of the positions by shop id. The id 0 stands for head office. */
export function namePositions(shops?: Shop[] | null, positions?: Position[] | null): Record<Id, PositionNames> {
  const own: Record<Id, PositionNames> = {}
  for (const { departmentNo, shopId, no, name } of positions ?? []) {
    if (!departmentNo) own[shopId ?? 0] = { ...(own[shopId ?? 0] ?? defaultNames), [no]: name }
  }
  return Object.fromEntries([0, ...(shops ?? []).map(shop => shop.id)].map(id => [id, own[id] ?? defaultNames]))
}
