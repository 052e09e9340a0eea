import { isAdviser } from '@/core/metadata/roles'
import type { DistributionSummary } from '@/core/records/customer-lists'
import type { PositionNo, SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** An employee in one of their positions, and the number of customers assigned to them in it. */
export interface StaffFigure {
  staff: StaffUser
  positionNo: PositionNo
  /** The number of customers; `undefined` if it is unknown. */
  count?: number
}

interface Place {
  shopId: Id
  departmentNo?: string
}

type Post = Omit<StaffFigure, 'count'>

const adviser = (staff: StaffUser): Post => ({ staff, positionNo: 'FIRST' })
const beautician = (staff: StaffUser): Post => ({ staff, positionNo: 'SECOND' })

/** Returns what an adviser sees: their own customers and those of the beauticians in their group. */
function ownGroup(all: readonly StaffUser[], { no, shopId, groupUserNos = [] }: SignedInUser): Post[] {
  const group = all.filter(each => each.shopId === shopId && [no, ...groupUserNos].includes(each.no))
  const isMe = (staff: StaffUser) => staff.no === no
  /** Whether an adviser also works as a beautician in the group. */
  const isBeauticianToo = ({ groupNo, groupSubNo }: StaffUser) => !!groupNo && groupNo === groupSubNo
  return [...group.filter(isMe).map(adviser), ...group.filter(staff => !isMe(staff) || isBeauticianToo(staff)).map(beautician)]
}

/** Advisers lead the group of `groupNo`, beauticians work in that of `groupSubNo`. */
const groupOf = ({ staff: { groupNo, groupSubNo }, positionNo }: Post) =>
  String((isAdviser(positionNo) ? groupNo : groupSubNo) ?? '')

/** Returns the employees of a shop or department group by group, advisers first. Employees without a group come last. */
function wholeShop(all: readonly StaffUser[], { shopId, departmentNo }: Place): Post[] {
  const working = all.filter(staff =>
    staff.shopId === shopId && !hasLeft(staff) && (!departmentNo || staff.departmentNo === departmentNo))
  const holds = (positionNo: PositionNo) => (staff: StaffUser) => !!staff.levels?.some(level => level.positionNo === positionNo)
  const posts = [...working.filter(holds('FIRST')).map(adviser), ...working.filter(holds('SECOND')).map(beautician)]
  return posts.sort((one, other) => {
    const [first, second] = [groupOf(one), groupOf(other)]
    return Number(!first) - Number(!second) || first.localeCompare(second, undefined, { numeric: true })
  })
}

export const hasLeft = ({ status }: StaffUser) => status !== 'NORMAL'

/** Returns the employees with their numbers of customers. Former employees come last, if they still have customers. */
export function staffFigures(
  detail: DistributionSummary['detail'],
  { staff, me, ...place }: Place & { staff: readonly StaffUser[]; me: SignedInUser },
): StaffFigure[] {
  const counts = new Map(detail.map(({ userNo, positionSeq, count }) => [`${userNo} ${positionSeq}`, count]))
  /** The server lists only employees who have customers. */
  const counted = (post: Post): StaffFigure => {
    const key = `${post.staff.no} ${isAdviser(post.positionNo) ? 0 : 1}`
    return { ...post, count: counts.has(key) ? counts.get(key) : 0 }
  }
  if (isAdviser(me.managerRole)) return ownGroup(staff, me).map(counted)
  const leavers = staff.filter(each => each.shopId === place.shopId && hasLeft(each))
  const left = leavers.flatMap(each => [adviser(each), beautician(each)]).map(counted).filter(({ count }) => count !== 0)
  return [...wholeShop(staff, place).map(counted), ...left]
}
