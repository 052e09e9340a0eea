import { isAdviser } from '@/core/metadata/roles'
import type { DistributionSummary } from '@/core/records/customer-lists'
import type { PositionNo, SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** An employee in one of their positions, and the number of customers assigned to them in it. */
export interface StaffFigure {
  staff: StaffUser
  positionNo: PositionNo
  count?: number
}

interface Place {
  shopId: Id
  departmentNo?: string
}

type Post = Omit<StaffFigure, 'count'>

const adviser = (staff: StaffUser): Post => ({ staff, positionNo: 'FIRST' })
const beautician = (staff: StaffUser): Post => ({ staff, positionNo: 'SECOND' })

/**
 * Returns the employees whose customers an adviser sees: first the adviser, then the beauticians of the adviser's group. An adviser who
 * also works as a beautician in this group is listed twice.
 */
function listOwnGroup(all: readonly StaffUser[], { no, shopId, groupUserNos = [] }: SignedInUser): Post[] {
  const group = all.filter(each => each.shopId === shopId && [no, ...groupUserNos].includes(each.no))
  const isMe = (staff: StaffUser) => staff.no === no
  const isBeauticianToo = ({ groupNo, groupSubNo }: StaffUser) => !!groupNo && groupNo === groupSubNo
  return [...group.filter(isMe).map(adviser), ...group.filter(staff => !isMe(staff) || isBeauticianToo(staff)).map(beautician)]
}

/** Returns the number of an employee's group: advisers lead `groupNo`, beauticians work in `groupSubNo`. */
const groupNumber = ({ staff: { groupNo, groupSubNo }, positionNo }: Post) => String((isAdviser(positionNo) ? groupNo : groupSubNo) ?? '')

/**
 * Returns the advisers and beauticians of a shop or department, sorted by group, the adviser first; those without a group come last.
 * Employees with both positions are listed twice.
 */
function listShopStaff(all: readonly StaffUser[], { shopId, departmentNo }: Place): Post[] {
  const working = all.filter(staff => staff.shopId === shopId && !hasLeft(staff) && (!departmentNo || staff.departmentNo === departmentNo))
  const holds = (positionNo: PositionNo) => (staff: StaffUser) => !!staff.levels?.some(level => level.positionNo === positionNo)
  const posts = [...working.filter(holds('FIRST')).map(adviser), ...working.filter(holds('SECOND')).map(beautician)]
  return posts.sort((one, other) => {
    const [first, second] = [groupNumber(one), groupNumber(other)]
    return Number(!first) - Number(!second) || first.localeCompare(second, undefined, { numeric: true })
  })
}

export const hasLeft = ({ status }: StaffUser) => !!status && status !== 'NORMAL'

/**
 * Returns the employees with their numbers of customers; `count` is `undefined` if a number isn't known. An employee can be listed twice:
 * as an adviser and as a beautician. Advisers only see their own group. For others, former employees who still have customers come last.
 */
export function staffFigures(
  detail: DistributionSummary['detail'],
  { staff, me, ...place }: Place & { staff: readonly StaffUser[]; me: SignedInUser },
): StaffFigure[] {
  const counts = new Map(detail.map(({ userNo, positionSeq, count }) => [`${userNo} ${positionSeq}`, count]))
  const countOfOthers = detail.every(({ userNo, positionSeq }) => userNo && positionSeq !== undefined) ? 0 : undefined
  /**
   * Adds the number of assigned customers. For an employee who is missing in the server's list, this is 0, or `undefined` if some rows of
   * the list don't say whom they are about.
   */
  const addCount = (post: Post): StaffFigure => {
    const key = `${post.staff.no} ${isAdviser(post.positionNo) ? 0 : 1}`
    return { ...post, count: counts.has(key) ? counts.get(key) : countOfOthers }
  }
  if (isAdviser(me.managerRole)) return listOwnGroup(staff, me).map(addCount)
  const leavers = staff.filter(each => each.shopId === place.shopId && hasLeft(each))
  const left = leavers
    .flatMap(each => [adviser(each), beautician(each)])
    .map(addCount)
    .filter(({ count }) => count !== 0)
  return [...listShopStaff(staff, place).map(addCount), ...left]
}
