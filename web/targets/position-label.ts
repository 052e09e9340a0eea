import { getPositionName } from '@/core/metadata/position-name'
import { useModel } from '@/core/metadata/use-model'
import type { PositionNo } from '@/core/records/staff'
import type { Id } from '@/core/wire'

interface EmployeeRow {
  userId: Id
  positionNo?: PositionNo
  shopId?: Id
  departmentNo?: string
}

/** Returns the name of the position if the employee has several. Tables then have a row for each of them. */
export function getPositionLabel({ userId, positionNo, shopId, departmentNo }: EmployeeRow) {
  const employee = useModel('user').value.find(({ id }) => id === userId)
  if (!positionNo || (employee?.levels?.length ?? 0) < 2) return ''
  return getPositionName(shopId ?? 0, departmentNo, useModel('position').value, positionNo)
}
