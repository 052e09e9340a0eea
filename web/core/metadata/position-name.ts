import type { Position, PositionNo } from '../records/staff'
import { metadata } from '../services'
import type { Id } from '../wire'

/** The server sends ids as numbers, page parameters may hold texts. */
const same = (one?: Id | string, other?: Id | string) => String(one ?? '') === String(other ?? '')

/** The name of a position in a department, or else in its shop. */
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
