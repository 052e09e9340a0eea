import type { ManagerRole, PositionNo } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import type { Credited } from '../salon/figures'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'

/** An employee in one position. Employees with two positions have separate targets and results for each. */
export interface TargetedEmployee {
  staff: Staff
  positionNo: PositionNo
  /** Whether the employee only helps in the department whose figures are shown. Helpers have no targets there. */
  isHelper?: boolean
}

/**
 * Selects the work of these employees for `addUp` and `measureKpis`. If an employee has several positions, only the work in the given
 * `positionNo` counts. If the employee has only one position, or none is given, all of the employee's work counts.
 */
export function workOf(...employees: (Partial<TargetedEmployee> & Pick<TargetedEmployee, 'staff'>)[]): Credited {
  const positions: Record<Id, PositionNo[]> = {}
  for (const { staff, positionNo } of employees) {
    if (positionNo && staff.levels.length > 1) (positions[staff.id] ??= []).push(positionNo)
  }
  return { userIds: employees.map(({ staff }) => staff.id), positions }
}

/**
 * Returns the ids of the employees whose work is included in the user's figures, or `undefined` for managers, who see the work of all
 * employees.
 */
export function countedStaff(salon: Salon, me: Staff, role: ManagerRole): Id[] | undefined {
  if (role === 'SECOND' || (role === 'FIRST' && !me.groupNo)) return [me.id]
  if (role === 'FIRST') return salon.staff.where(each => each.groupNo === me.groupNo).map(each => each.id)
}

/** Selects the work that is included in the user's figures. For a beautician, leaves out what the user did as an adviser. */
export const countedWork = (salon: Salon, me: Staff, role: ManagerRole): Credited =>
  role === 'SECOND' ? workOf({ staff: me, positionNo: role }) : { userIds: countedStaff(salon, me, role) }
