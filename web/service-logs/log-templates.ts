import { pickSchemeItems } from '@/core/metadata/scope'
import type { Customer } from '@/core/records/customer'
import type { LogTemplate } from '@/core/records/service-log'
import { metadata } from '@/core/services'
import type { AuditScope } from './audit/counts'

/** Loads the log templates that a department of a shop uses. */
export async function loadDepartmentTemplates({
  shopId = 0,
  departmentNo,
}: Pick<Customer, 'shopId' | 'departmentNo'>): Promise<LogTemplate[]> {
  return pickSchemeItems('logTpl', await metadata.get(['logTpl'], { departments: { [shopId]: [departmentNo] } }))
}

/** Loads the log templates of a department or, without `departmentNo`, of all departments of a shop. */
export async function loadShopTemplates({ shopId, departmentNo }: AuditScope): Promise<LogTemplate[]> {
  const { department = [] } = await metadata.get(['department'])
  const numbers = departmentNo ? [departmentNo] : department.filter(each => each.shopId === shopId).map(({ no }) => no)
  const found = await Promise.all(numbers.map(no => loadDepartmentTemplates({ shopId, departmentNo: no })))
  return [
    ...new Map(
      found
        .flat()
        .reverse()
        .map(template => [template.code, template]),
    ).values(),
  ].reverse()
}
