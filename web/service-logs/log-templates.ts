import { pickSchemeItems } from '@/core/metadata/scope'
import type { Customer } from '@/core/records/customer'
import type { LogTemplate } from '@/core/records/service-log'
import { metadata } from '@/core/services'
import { departmentsOfShop } from '@/salon/shop-config/read-scheme'
import type { AuditScope } from './audit/counts'

/** Loads the log templates that a department uses or, without `departmentNo`, the merchant's default templates. */
export async function loadDepartmentTemplates({ shopId, departmentNo }: Pick<Customer, 'shopId' | 'departmentNo'>): Promise<LogTemplate[]> {
  const departments = departmentsOfShop(shopId, departmentNo ? [departmentNo] : [])
  return pickSchemeItems('logTpl', await metadata.getOrReject(['logTpl'], { departments }))
}

/**
 * Loads the templates of a department or, without `departmentNo`, of all departments of a shop. A template that several departments use is
 * returned once.
 */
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
