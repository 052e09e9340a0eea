import { isAdviser } from '@/core/metadata/roles'
import type { DistributionSummary } from '@/core/records/customer-lists'
import type { PositionNo, SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** A member of staff in one of her positions, and how many customers she looks after in it. */
export interface StaffFigure {
  staff: StaffUser
  positionNo: PositionNo
  count: number
}

interface Place {
  shopId: Id
  departmentNo?: string
}

type Post = Omit<StaffFigure, 'count'>

const adviser = (staff: StaffUser): Post => ({ staff, positionNo: 'FIRST' })
const beautician = (staff: StaffUser): Post => ({ staff, positionNo: 'SECOND' })

/** An adviser sees herself and the beauticians of her group. */
function ownGroup(all: readonly StaffUser[], { no, shopId, groupUserNos = [] }: SignedInUser): Post[] {
  const group = all.filter(each => each.shopId === shopId && [no, ...groupUserNos].includes(each.no))
  const isMe = (staff: StaffUser) => staff.no === no
  /** She works in the group that she leads. */
  const worksToo = ({ groupNo, groupSubNo }: StaffUser) => !!groupNo && groupNo === groupSubNo
  return [...group.filter(isMe).map(adviser), ...group.filter(staff => !isMe(staff) || worksToo(staff)).map(beautician)]
}

/** Advisers lead one group and may work in another. Beauticians without a second group work in the first. */
const groupOf = ({ staff: { groupNo, groupSubNo }, positionNo }: Post) =>
  String((isAdviser(positionNo) ? groupNo : (groupSubNo ?? groupNo)) ?? '')

/** Who works in the shop or department, group by group, an adviser before her beauticians; who has no group comes last. */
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

/** Staff and what they have. Who has left the shop stands last, for as long as customers are still in her hands. */
export function staffFigures(
  detail: DistributionSummary['detail'],
  { staff, me, ...place }: Place & { staff: readonly StaffUser[]; me: SignedInUser },
): StaffFigure[] {
  const counts = new Map(detail.map(({ userNo, positionSeq, count }) => [`${userNo} ${positionSeq}`, count]))
  const counted = (post: Post) => ({ ...post, count: counts.get(`${post.staff.no} ${isAdviser(post.positionNo) ? 0 : 1}`) ?? 0 })
  if (isAdviser(me.managerRole)) return ownGroup(staff, me).map(counted)
  const leavers = staff.filter(each => each.shopId === place.shopId && hasLeft(each))
  const left = leavers.flatMap(each => [adviser(each), beautician(each)]).map(counted).filter(({ count }) => count)
  return [...wholeShop(staff, place).map(counted), ...left]
}
