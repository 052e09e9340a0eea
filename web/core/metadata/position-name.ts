import type { Position, PositionNo } from '../records/staff'
import { metadata } from '../services'
import type { Id } from '../wire'

/** Ids come as numbers from the server and as texts out of page parameters. */
const same = (one?: Id | string, other?: Id | string) => String(one ?? '') === String(other ?? '')

/** What a department calls a position, else what its shop calls it. */
export function getPositionName(
  shopId: Id,
  departmentNo: string | undefined,
  positions: readonly Position[] | null | undefined,
  positionNo: PositionNo,
): string {
  const position = departmentNo && positions?.find(each =>
    same(each.shopId, shopId) && same(each.departmentNo, departmentNo) && each.no === positionNo)
  return (position && position.name) || metadata.getPositionByShopId(positionNo, shopId)
}
