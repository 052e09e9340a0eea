import { isSameId } from '@/core/format/values'
import { isAdviser } from '@/core/metadata/roles'
import type { ManagerRole, PositionNo, StaffUser, UserLevel } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { isSignedInUser, getOwnStaff } from '../own-staff'
import { departmentsOf, nameOf, type OrgLists, type SelectedEmployee } from './org-lists'

/** An employee in one position. The key contains the id, because other shops use the same staff numbers. */
export interface Employee {
  key: string
  user: StaffUser
  level: UserLevel
  /** Text below the name: the shop of an employee who helps out, or the number if several employees have the same name. */
  note?: string
}

export interface EmployeeGroup {
  positionNo: PositionNo
  positionName: string
  user: Employee[]
  /** Whether the group has the heading for employees of other shops. Only the first group of such employees has it. */
  helpTitle?: boolean
}

export interface EmployeeQuery {
  lists: OrgLists
  shops: readonly (Id | string)[]
  /** Department numbers. Empty for all departments. */
  departments: readonly string[]
  role: ManagerRole | ''
  me: { id?: Id; no?: string; groupNo?: string }
  /** Whether employees of other shops who have helped out are included. */
  withHelpers: boolean
  positionName: (positionNo: PositionNo, shops: readonly (Id | string)[]) => string
}

export const employeeKey = (positionNo: PositionNo | undefined, id: Id | undefined) => `${positionNo}-${id}`

const positionOrder: Record<string, number> = { FIRST: 1, SECOND: 2 }
/** Sorts advisers first, then beauticians, then all others. */
const comparePositions = (one: EmployeeGroup, other: EmployeeGroup) =>
  (positionOrder[one.positionNo] ?? 3) - (positionOrder[other.positionNo] ?? 3)

function addToGroup(groups: Map<PositionNo, EmployeeGroup>, employee: Employee, positionName: () => string) {
  const { positionNo } = employee.level
  const group = groups.get(positionNo)
  if (group) group.user.push(employee)
  else groups.set(positionNo, { positionNo, positionName: positionName(), user: [employee] })
}

/** Returns the employees whom the user may choose in these shops, by position. An employee with several positions is in several groups. */
export function buildEmployeeGroups(query: EmployeeQuery): EmployeeGroup[] {
  const { lists, shops, role, me, positionName } = query
  const wantedShops = new Set(shops.map(String))
  const everyDepartment = () => departmentsOf(shops, lists.department).map(({ no }) => no)
  const wanted = new Set(query.departments.length ? query.departments : everyDepartment())
  const groups = new Map<PositionNo, EmployeeGroup>()

  // Advisers see the employees of their group, or only themselves if they have no group.
  for (const user of isAdviser(role) ? getOwnStaff(lists.user ?? [], { ...me, managerRole: role }) : (lists.user ?? [])) {
    if (!wantedShops.has(String(user.shopId)) || !user.departmentNo || !wanted.has(user.departmentNo)) continue
    for (const level of user.levels ?? []) {
      const isOtherAdviser = isAdviser(role) && isAdviser(level.positionNo) && !isSignedInUser(user, me)
      if (isOtherAdviser) continue
      const employee = { key: employeeKey(level.positionNo, user.id), user, level }
      addToGroup(groups, employee, () => positionName(level.positionNo, shops))
    }
  }
  distinguishSameNames(
    [...groups.values()].flatMap(group => group.user),
    query,
  )
  return [...[...groups.values()].sort(comparePositions), ...(query.withHelpers ? buildHelperGroups(query, wantedShops) : [])]
}

function distinguishSameNames(employees: Employee[], { lists, shops }: EmployeeQuery) {
  const shopNames = new Map(shops.length > 1 ? lists.shop?.map(({ id, name }) => [id, `${name} `]) : [])
  const noteOf = ({ no, shopId }: StaffUser) => (shopNames.get(shopId!) ?? '') + no
  const idsByName = new Map<string, Set<Id>>()
  for (const { user } of employees) idsByName.set(user.name, (idsByName.get(user.name) ?? new Set()).add(user.id))
  for (const employee of employees) if (idsByName.get(employee.user.name)!.size > 1) employee.note = noteOf(employee.user)
}

function buildHelperGroups({ lists, positionName }: EmployeeQuery, shops: Set<string>) {
  const users = new Map(lists.user?.map(user => [user.id, user]))
  const groups = new Map<PositionNo, EmployeeGroup>()
  const listed = new Set<string>()
  for (const { userId, shopId, userShopId } of lists.helpUser ?? []) {
    const user = users.get(userId)
    const shop = lists.shop?.find(({ id }) => isSameId(id, userShopId))
    if (!user || !shop || !shops.has(String(shopId))) continue
    for (const level of user.levels ?? []) {
      const key = employeeKey(level.positionNo, userId)
      if (!(level.positionNo in positionOrder) || listed.has(key)) continue
      listed.add(key)
      addToGroup(groups, { key, user, level, note: shop.name }, () => positionName(level.positionNo, []))
    }
  }
  const [first, ...others] = [...groups.values()].sort(comparePositions)
  return first ? [{ ...first, helpTitle: true }, ...others] : []
}

/**
 * Returns the groups with only the employees at the indexes `places`. The indexes count the employees of all groups in order, and have to
 * be ascending.
 */
export function filterGroups(places: readonly number[], groups: readonly EmployeeGroup[]) {
  let next = 0
  let start = 0
  return groups.map((group): EmployeeGroup => {
    const user: Employee[] = []
    for (const end = start + group.user.length; places[next]! < end; next++) user.push(group.user[places[next]! - start]!)
    start += group.user.length
    return { ...group, user }
  })
}

/**
 * Converts an employee to the format that the selector returns. `nodeKey` is the field by which the page identifies employees, usually
 * `no`.
 */
export const toSelectedEmployee = ({ user, level }: Employee, lists: OrgLists, nodeKey: string): SelectedEmployee => ({
  name: user.name,
  userId: user.id,
  positionNo: level.positionNo,
  positionName: nameOf(lists.position, level.positionNo),
  departmentNo: level.departmentNo,
  departmentName: nameOf(lists.department, level.departmentNo),
  [nodeKey]: String((user as object as Record<string, unknown>)[nodeKey] ?? ''),
})
