import type { Department } from '@/core/records/shop'
import type { Position, PositionNo } from '@/core/records/staff'
import type { Id } from '@/core/wire'

interface RankedRole {
  key: string
  title: string
  departmentNo: string
  positionNo: PositionNo
}

export interface DepartmentRoles {
  no: string
  name: string
  roles: RankedRole[]
}

const isInUse = ({ status }: { status?: string | null }) => !status || status === 'NORMAL'
const order = (no: string) => ['FIRST', 'SECOND'].indexOf(no)

/**
 * Returns the roles in each department, with the names that the given shops use. Without shops, they have the merchant's names. A position
 * without a department exists in all departments.
 */
export function rolesOfDepartments(
  departments: readonly Department[],
  positions: readonly Position[],
  shopIds: readonly Id[],
): DepartmentRoles[] {
  const named = positions.filter(isInUse).filter(({ shopId }) => (shopIds.length ? !!shopId && shopIds.includes(shopId) : !shopId))
  return departments
    .filter(isInUse)
    .filter(({ shopId }) => !shopId)
    .flatMap(({ no: departmentNo, name }) => {
      const roles = new Map<string, RankedRole>()
      for (const position of named) {
        if ((position.departmentNo ?? departmentNo) !== departmentNo || roles.has(position.no)) continue
        roles.set(position.no, { key: `${departmentNo}-${position.no}`, title: position.name, departmentNo, positionNo: position.no })
      }
      const sorted = [...roles.values()].sort((one, other) => order(one.positionNo) - order(other.positionNo))
      return sorted.length ? [{ no: departmentNo, name, roles: sorted }] : []
    })
}
