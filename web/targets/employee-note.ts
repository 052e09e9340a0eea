import { findUser } from '@/core/metadata/find-user'
import { getPositionName } from '@/core/metadata/position-name'
import { shopName } from '@/core/metadata/shop-name'
import { useModel } from '@/core/metadata/use-model'
import type { PositionNo } from '@/core/records/staff'
import type { Id } from '@/core/wire'

interface EmployeeRow {
  userId: Id
  positionNo?: PositionNo
  shopId?: Id
  departmentNo?: string
}

/**
 * Returns the text below an employee's name in the figures of a department: the own shop of an employee who helps here or, if the
 * employee has several positions, the position that the figures belong to. Otherwise empty.
 */
export function getEmployeeNote({ userId, positionNo, shopId, departmentNo }: EmployeeRow) {
  const employee = findUser(userId)
  if (!employee?.shopId) return ''
  if (shopId && employee.shopId !== shopId) return shopName(employee.shopId) ?? ''
  if (!positionNo || (employee.levels?.length ?? 0) < 2) return ''
  return getPositionName(employee.shopId, departmentNo, useModel('position').value, positionNo)
}
