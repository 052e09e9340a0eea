import type { AssignedStaff, ManagerRole, PositionNo } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer, Staff } from './records'
import type { Salon } from './salon'
import { midnight } from './time'

/** The number of days for which an assignment counts as new. */
const newForDays = 7

/** Returns the fields for a customer's employees. A customer without any belongs to the pool of unassigned customers. */
export function assignStaff(users: Customer['users']) {
  const numbers = (positionNo: string) => users.filter(user => user.positionNo === positionNo).map(user => user.no)
  const [distributionUserNo] = numbers('FIRST')
  const [distributionSubUserNo, distributionThdUserNo] = numbers('SECOND')
  const isPolling: Customer['isPolling'] = users.length ? 'N' : 'Y'
  return { users, distributionUserNo, distributionSubUserNo, distributionThdUserNo, isPolling }
}

/** The time of the last assignment; for advisers and beauticians that of the assignment to themselves. */
export function lastAssignedAt({ users }: Customer, { no }: Staff, role: ManagerRole): EpochMs {
  const isOwn = role === 'FIRST' || role === 'SECOND'
  return Math.max(0, ...users.filter(user => !isOwn || (user.no === no && user.positionNo === role)).map(user => user.since))
}

export const isNewlyAssigned = (customer: Customer, staff: Staff, role: ManagerRole) =>
  lastAssignedAt(customer, staff, role) >= midnight(Date.now(), 1 - newForDays)

/** Finds employees of a shop by number, to be assigned from now on. */
export function findAssignedStaff({ staff }: Salon, shopId: Id | undefined, users: AssignedStaff[]): Customer['users'] {
  return users.map(({ positionNo, no }) => {
    const isKnown = staff.where(each => each.shopId === shopId && each.no === String(no)).length > 0
    if (!isKnown) throw new Refusal('INVALID_PARAMS', '没有找到该员工')
    return { positionNo, no: String(no), since: Date.now() }
  })
}

/** Replaces the employees in the newStaff and cleared positions. Those who stay keep the time of their assignment. */
export function replaceStaff({ users }: Customer, newStaff: Customer['users'], cleared: readonly PositionNo[] = []) {
  const replaced = [...cleared, ...newStaff.map(({ positionNo }) => positionNo)]
  const kept = users.filter(({ positionNo }) => !replaced.includes(positionNo))
  const sinceBefore = ({ positionNo, no }: AssignedStaff) =>
    users.find(user => user.positionNo === positionNo && user.no === no)
  return assignStaff([...kept, ...newStaff.map(user => sinceBefore(user) ?? user)])
}
