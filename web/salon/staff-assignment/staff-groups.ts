import { isSameId } from '@/core/format/values'
import type { Models } from '@/core/metadata/models'
import { getPositionName } from '@/core/metadata/position-name'
import { isAdviser } from '@/core/metadata/roles'
import type { CustomerChange } from '@/core/records/customer-lists'
import type { Department } from '@/core/records/shop'
import type { AssignedStaff, Position, PositionNo, SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

export interface StaffGroup {
  positionNo: PositionNo
  title: string
  staff: { no: string; name: string }[]
}

export type StaffChange = Pick<CustomerChange, 'users' | 'isClearAdviser' | 'isClearUser'>

/** The employees whom the user has chosen, and the positions from which all employees should be removed. */
export interface StaffChoice {
  users: AssignedStaff[]
  cleared: PositionNo[]
}

export const isSame = (one: AssignedStaff, other: AssignedStaff) => one.positionNo === other.positionNo && isSameId(one.no, other.no)

export const isOfferedIn = (groups: readonly StaffGroup[], user: AssignedStaff) =>
  groups.some(({ positionNo, staff }) => staff.some(({ no }) => isSame(user, { positionNo, no })))

/** Whether the user can assign an employee to customers. Advisers can only assign themselves and the beauticians of their group. */
function isOffered(staff: StaffUser, position: PositionNo, { managerRole, no, groupNo }: SignedInUser) {
  if (!isAdviser(managerRole)) return true
  return isAdviser(position) ? isSameId(staff.no, no) : !!groupNo && isSameId(staff.groupSubNo, groupNo)
}

/**
 * Returns the customer's employees whom the user can remove. Advisers can't remove other advisers, or beauticians of other groups. All
 * users can remove employees who have left the shop.
 */
export function listRemovableStaff(assigned: readonly AssignedStaff[], staff: readonly StaffUser[], shopId: Id, me: SignedInUser) {
  return assigned.filter(({ positionNo, no }) => {
    const user = staff.find(each => isSameId(each.no, no) && isSameId(each.shopId, shopId) && each.status === 'NORMAL')
    return !user || isOffered(user, positionNo, me)
  })
}

function distinguishNames(staff: readonly StaffUser[]) {
  const isShared = (name: string) => staff.filter(each => each.name === name).length > 1
  return staff.map(({ no, name }) => ({ no, name: isShared(name) ? `${name} ${no}` : name }))
}

/**
 * Returns the employees of a shop whom the user can assign to customers, by position. Positions that the department doesn't have are left
 * out; the others can be without employees. If `departmentNo` is missing, the shop's first department is used.
 */
export function listAssignableStaff(
  { position = [], department = [], user: staff = [] }: Models<'position' | 'department' | 'user'>,
  shopId: Id,
  me: SignedInUser,
  departmentNo?: string,
): StaffGroup[] {
  const ofShop = <Item extends Position | Department | StaffUser>(items: Item[]) => items.filter(each => isSameId(each.shopId, shopId))
  const wanted =
    departmentNo
    ?? ofShop(department)
      .map(({ no }) => no)
      .sort((one, other) => one.localeCompare(other, undefined, { numeric: true }))[0]
  const isThere = (positionNo: PositionNo) =>
    ofShop(position).some(each => each.no === positionNo && !!wanted && isSameId(each.departmentNo, wanted))
  const working = ofShop(staff).filter(({ status }) => status === 'NORMAL')
  return (['FIRST', 'SECOND'] as const).filter(isThere).map(positionNo => ({
    positionNo,
    title: getPositionName(shopId, departmentNo, position, positionNo),
    staff: distinguishNames(
      working.filter(each => each.levels?.some(level => level.positionNo === positionNo) && isOffered(each, positionNo, me)),
    ),
  }))
}
