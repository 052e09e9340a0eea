import type { Position, PositionNo } from '../records/staff'
import { metadata } from '../services'
import type { Id } from '../wire'

const isSameId = (one?: Id | string, other?: Id | string) => String(one ?? '') === String(other ?? '')

/**
 * Returns the name of a position in a department, such as "美容师". If the department has no own name for it, returns the
 * shop's name.
 */
export function getPositionName(
  shopId: Id,
  departmentNo: string | undefined,
  positions: readonly Position[] | null | undefined,
  positionNo: PositionNo,
): string {
  const position = departmentNo && positions?.find(each =>
    isSameId(each.shopId, shopId) && isSameId(each.departmentNo, departmentNo) && each.no === positionNo)
  return (position && position.name) || metadata.getPositionByShopId(positionNo, shopId)
}
