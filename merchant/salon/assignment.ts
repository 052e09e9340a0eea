import type { AssignedStaff, ManagerRole, PositionNo } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer, Staff } from './records'
import type { Salon } from './salon'
import { midnight } from './time'

const newForDays = 7

/**
 * Returns the fields of a customer's record that contain the assigned employees. Without employees, these fields mark the customer as
 * unassigned.
 */
export function staffFields(users: Customer['users']) {
  const numbers = (positionNo: string) => users.filter(user => user.positionNo === positionNo).map(user => user.no)
  const [distributionUserNo] = numbers('FIRST')
  const [distributionSubUserNo, distributionThdUserNo] = numbers('SECOND')
  const isPolling: Customer['isPolling'] = users.length ? 'N' : 'Y'
  return { users, distributionUserNo, distributionSubUserNo, distributionThdUserNo, isPolling }
}

/**
 * Returns when a customer was last assigned to an employee, or 0 if never. For advisers and beauticians, only assignments to themselves
 * count; for managers, those to anyone.
 */
export function lastAssignedAt({ users }: Customer, { no }: Staff, role: ManagerRole): EpochMs {
  const isOwn = role === 'FIRST' || role === 'SECOND'
  return Math.max(0, ...users.filter(user => !isOwn || (user.no === no && user.positionNo === role)).map(user => user.since))
}

export const isNewlyAssigned = (customer: Customer, staff: Staff, role: ManagerRole) =>
  lastAssignedAt(customer, staff, role) >= midnight(Date.now(), 1 - newForDays)

export function createAssignments({ staff }: Salon, shopId: Id | undefined, users: AssignedStaff[]): Customer['users'] {
  return users.map(({ positionNo, no }) => {
    const isKnown = staff.where(each => each.shopId === shopId && each.no === String(no)).length > 0
    if (!isKnown) throw new Refusal('INVALID_PARAMS', '没有找到该员工')
    return { positionNo, no: String(no), since: Date.now() }
  })
}

/**
 * Returns the fields of a customer's record after `newStaff` have replaced the employees in the same positions. Employees who stay keep the
 * date of their assignment.
 */
export function replacedStaffFields({ users }: Customer, newStaff: Customer['users'], cleared: readonly PositionNo[] = []) {
  const replaced = [...cleared, ...newStaff.map(({ positionNo }) => positionNo)]
  const kept = users.filter(({ positionNo }) => !replaced.includes(positionNo))
  const sinceBefore = ({ positionNo, no }: AssignedStaff) => users.find(user => user.positionNo === positionNo && user.no === no)
  return staffFields([...kept, ...newStaff.map(user => sinceBefore(user) ?? user)])
}
