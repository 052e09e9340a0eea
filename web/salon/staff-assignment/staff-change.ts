import type { AssignedStaff, PositionNo } from '@/core/records/staff'
import { isSame, type StaffChange, type StaffGroup } from './staff-groups'

const flag = (isOn: boolean) => (isOn ? 'Y' : 'N')
const includes = (staff: readonly AssignedStaff[], user: AssignedStaff) => staff.some(each => isSame(each, user))

/**
 * Compares the employees of one or several customers with the selected ones. Returns the changes, or `undefined` if there are none.
 * Positions without a change aren't sent, because employees who weren't offered may be assigned there, too. `sent` are the employees of
 * earlier requests, whose responses were lost.
 */
export function getStaffChange(
  before: readonly AssignedStaff[],
  groups: readonly StaffGroup[],
  chosen: StaffChange,
  sent: readonly AssignedStaff[] = [],
) {
  const isCleared = { FIRST: chosen.isClearAdviser === 'Y', SECOND: chosen.isClearUser === 'Y' }
  const users: AssignedStaff[] = []
  for (const { positionNo, staff } of groups) {
    const offered = before.filter(user => staff.some(({ no }) => isSame(user, { positionNo, no })))
    const now = chosen.users?.filter(user => user.positionNo === positionNo) ?? []
    const wasSent = sent.some(user => user.positionNo === positionNo)
    const isUnchanged = !wasSent && now.length === offered.length && now.every(user => includes(offered, user))
    if (!isUnchanged) users.push(...now)
    if (wasSent && !now.length) isCleared[positionNo] = true
  }
  if (!users.length && !isCleared.FIRST && !isCleared.SECOND) return
  return {
    ...(users.length && { users }),
    isClearAdviser: flag(isCleared.FIRST),
    isClearUser: flag(isCleared.SECOND),
  } satisfies StaffChange
}

/**
 * Applies a change from `getStaffChange` to a customer's current employees, which colleagues may have changed since `before`.
 * Returns all employees that the customer will have.
 */
export function mergeStaffChange(
  change: StaffChange,
  before: readonly AssignedStaff[],
  current: readonly AssignedStaff[],
  sent: readonly AssignedStaff[] = [],
) {
  function merge(positionNo: PositionNo) {
    const chosen = change.users?.filter(user => user.positionNo === positionNo) ?? []
    const now = current.filter(user => user.positionNo === positionNo)
    const isCleared = (positionNo === 'FIRST' ? change.isClearAdviser : change.isClearUser) === 'Y'
    if (!chosen.length && !isCleared) return { now, next: now }
    const kept = now.filter(user => includes(chosen, user) || !includes([...before, ...sent], user))
    const added = chosen.filter(user => (sent.length || !includes(before, user)) && !includes(kept, user))
    return { now, next: [...kept, ...added] }
  }
  const [advisers, beauticians] = [merge('FIRST'), merge('SECOND')]
  const isEmptied = ({ now, next }: typeof advisers) => flag(now.length > 0 && !next.length)
  const users = [...advisers.next, ...beauticians.next].map(({ positionNo, no }) => ({ positionNo, no }))
  return { ...(users.length && { users }), isClearAdviser: isEmptied(advisers), isClearUser: isEmptied(beauticians) } satisfies StaffChange
}
