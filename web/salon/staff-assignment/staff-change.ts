import type { AssignedStaff } from '@/core/records/staff'
import { isSame, type StaffChange, type StaffGroup } from './staff-groups'

/**
 * Compares the employees of one or several customers with the selected ones. Returns the changes, or `undefined` if there are none.
 * Positions without a change aren't sent, because employees who weren't offered may be assigned there, too.
 */
export function getStaffChange(before: readonly AssignedStaff[], groups: readonly StaffGroup[], chosen: StaffChange) {
  const isCleared = { FIRST: chosen.isClearAdviser === 'Y', SECOND: chosen.isClearUser === 'Y' }
  const users: AssignedStaff[] = []
  for (const { positionNo, staff } of groups) {
    const offered = before.filter(user => staff.some(({ no }) => isSame(user, { positionNo, no })))
    const now = chosen.users?.filter(user => user.positionNo === positionNo) ?? []
    const isUnchanged = now.length === offered.length && now.every(user => offered.some(each => isSame(each, user)))
    if (!isUnchanged) users.push(...now)
  }
  if (!users.length && !isCleared.FIRST && !isCleared.SECOND) return
  const flag = (isOn: boolean) => (isOn ? 'Y' : 'N')
  return { ...(users.length && { users }), isClearAdviser: flag(isCleared.FIRST), isClearUser: flag(isCleared.SECOND) } satisfies StaffChange
}
