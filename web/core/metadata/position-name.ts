import { isSameId } from '../format/values'
import type { Position, PositionNo } from '../records/staff'
import { metadata } from '../services'
import type { Id } from '../wire'

/**
 * Returns the name of a position, such as "美容师". If the department has no name for it, returns the name in the shop or, without `shopId`,
 * in the user's shop.
 */
export function getPositionName(
  shopId: Id | undefined,
  departmentNo: string | undefined,
  positions: readonly Position[] | null | undefined,
  positionNo: PositionNo,
): string {
  const position =
    departmentNo
    && positions?.find(each => isSameId(each.shopId, shopId) && isSameId(each.departmentNo, departmentNo) && each.no === positionNo)
  return (position && position.name) || metadata.getPositionByShopId(positionNo, shopId)
}
