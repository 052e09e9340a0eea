import type { AssignedStaff, ManagerRole, PositionNo } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer, Staff } from './records'
import type { Salon } from './salon'
import { midnight } from './time'

/** Number of days for which an assignment to an employee is new. */
const newForDays = 7

/**
 * Returns the fields of a customer that depend on the assigned employees. Customers without employees are marked as unassigned.
 */
export function assignStaff(users: Customer['users']) {
  const numbers = (positionNo: string) => users.filter(user => user.positionNo === positionNo).map(user => user.no)
  const [distributionUserNo] = numbers('FIRST')
  const [distributionSubUserNo, distributionThdUserNo] = numbers('SECOND')
  const isPolling: Customer['isPolling'] = users.length ? 'N' : 'Y'
  return { users, distributionUserNo, distributionSubUserNo, distributionThdUserNo, isPolling }
}

/**
 * Returns when a customer was last assigned to an employee. For advisers and beauticians, only assignments to themselves are
 * considered.
 */
export function lastAssignedAt({ users }: Customer, { no }: Staff, role: ManagerRole): EpochMs {
  const isOwn = role === 'FIRST' || role === 'SECOND'
  return Math.max(0, ...users.filter(user => !isOwn || (user.no === no && user.positionNo === role)).map(user => user.since))
}

export const isNewlyAssigned = (customer: Customer, staff: Staff, role: ManagerRole) =>
  lastAssignedAt(customer, staff, role) >= midnight(Date.now(), 1 - newForDays)

/**
 * Finds a shop's employees by number, and returns them as new assignments for a customer. Refuses the request if an employee is
 * unknown.
 */
export function findAssignedStaff({ staff }: Salon, shopId: Id | undefined, users: AssignedStaff[]): Customer['users'] {
  return users.map(({ positionNo, no }) => {
    const isKnown = staff.where(each => each.shopId === shopId && each.no === String(no)).length > 0
    if (!isKnown) throw new Refusal('INVALID_PARAMS', '没有找到该员工')
    return { positionNo, no: String(no), since: Date.now() }
  })
}

/**
 * Replaces a customer's employees in the positions of `newStaff`, and removes those in the `cleared` positions. An employee who
 * stays keeps the date of the assignment.
 */
export function replaceStaff({ users }: Customer, newStaff: Customer['users'], cleared: readonly PositionNo[] = []) {
  const replaced = [...cleared, ...newStaff.map(({ positionNo }) => positionNo)]
  const kept = users.filter(({ positionNo }) => !replaced.includes(positionNo))
  const sinceBefore = ({ positionNo, no }: AssignedStaff) => users.find(user => user.positionNo === positionNo && user.no === no)
  return assignStaff([...kept, ...newStaff.map(user => sinceBefore(user) ?? user)])
}
