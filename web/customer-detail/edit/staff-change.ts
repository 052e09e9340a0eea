import type { AssignedStaff } from '@/core/records/staff'
import { isSame, type StaffChange, type StaffGroup } from '@/salon/staff-assignment/staff-groups'

/**
 * What a choice of staff changes for one customer, if anything. Whoever was offered and has lost her tick no longer looks
 * after her; a position in which nothing was changed isn't sent, since not everybody there may have been offered.
 */
export function staffChange(before: readonly AssignedStaff[], groups: readonly StaffGroup[], chosen: StaffChange) {
  const emptied = { FIRST: chosen.isClearAdviser === 'Y', SECOND: chosen.isClearUser === 'Y' }
  const users: AssignedStaff[] = []
  for (const { positionNo, staff } of groups) {
    const offered = before.filter(user => staff.some(({ no }) => isSame(user, { positionNo, no })))
    const now = chosen.users?.filter(user => user.positionNo === positionNo) ?? []
    const isAsBefore = now.length === offered.length && now.every(user => offered.some(each => isSame(each, user)))
    if (!isAsBefore) users.push(...now)
    emptied[positionNo] ||= offered.length > 0 && !now.length
  }
  if (!users.length && !emptied.FIRST && !emptied.SECOND) return
  const flag = (isOn: boolean) => (isOn ? 'Y' : 'N')
  return { ...(users.length && { users }), isClearAdviser: flag(emptied.FIRST), isClearUser: flag(emptied.SECOND) } satisfies StaffChange
}
