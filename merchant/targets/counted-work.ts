import type { ManagerRole, PositionNo } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import type { Credited } from '../salon/figures'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'

/** An employee in one position. Employees with two positions have separate targets and results for each. */
export interface TargetedEmployee {
  staff: Staff
  positionNo: PositionNo
  /** Whether the employee doesn't belong to the department whose figures are shown, and so has no targets there. */
  isHelper?: boolean
}

/** Selects an employee's work in one position. If it is the employee's only position, all work belongs to it. */
export const workOf = ({ staff: { id, levels }, positionNo }: Partial<TargetedEmployee> & Pick<TargetedEmployee, 'staff'>): Credited => ({
  userIds: [id],
  positionNo: levels.length > 1 ? positionNo : undefined,
})

/**
 * Returns the employees whose work is included in the user's figures: a beautician's own work, or that of an adviser's group.
 * Returns `undefined` for all employees.
 */
export function countedStaff(salon: Salon, me: Staff, role: ManagerRole): Id[] | undefined {
  if (role === 'SECOND' || (role === 'FIRST' && !me.groupNo)) return [me.id]
  if (role === 'FIRST') return salon.staff.where(each => each.groupNo === me.groupNo).map(each => each.id)
}

/** Selects the work that is included in the user's figures. A beautician who is also an adviser sees only the beautician's work. */
export const countedWork = (salon: Salon, me: Staff, role: ManagerRole): Credited =>
  role === 'SECOND' ? workOf({ staff: me, positionNo: role }) : { userIds: countedStaff(salon, me, role) }
