import type { StaffPeriod } from '@/core/records/service-log'
import type { StaffUser } from '@/core/records/staff'
import type { useDateRange } from '@/kit/date-picker/use-date-range'
import type { SelectionParams } from '@/salon/shop-bar/selection-params'

/** The longest period that can be chosen for lists, figures and audits of employees' work, in days. */
export const maxDays = 30

/**
 * An id that no employee has. It is sent for a department without employees, because the server returns the logs of the whole shop if there
 * is no id.
 */
const nobody = -1

/**
 * Converts the selection and the period to a query. If no employees are chosen, the query is for all employees of the department or,
 * without a department, of the shop. `staff` is only needed with a department, and contains the employees of all shops.
 */
export function toStaffQuery(
  { shop: [shop] = [], department = [], user = [] }: SelectionParams,
  { startTime, endTime }: ReturnType<typeof useDateRange>,
  staff: readonly StaffUser[] = [],
): Omit<StaffPeriod, 'pageNum' | 'pageSize'> {
  const isOfDepartment = ({ shopId, departmentNo }: StaffUser) => shopId === shop?.id && department.some(({ no }) => no === departmentNo)
  const ofDepartment = staff.filter(isOfDepartment)
  const chosen = user.length || !department.length ? user : [...ofDepartment, ...(ofDepartment.length ? [] : [{ id: nobody }])]
  const userIds = chosen.flatMap(({ id, userId }: { id?: number; userId?: number }) => id ?? userId ?? [])
  return {
    shopId: shop?.id ?? null,
    userIds: userIds.length ? userIds : null,
    startTime: startTime.value,
    endTime: endTime.value,
  }
}
