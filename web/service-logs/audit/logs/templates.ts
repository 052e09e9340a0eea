import { pickSchemeItems } from '@/core/metadata/scope'
import type { LogTemplate } from '@/core/records/service-log'
import { metadata } from '@/core/services'
import type { AuditScope } from '../counts'

/** Loads the log templates of a shop or of one department, without duplicates. */
export async function loadTemplates({ shopId, departmentNo }: AuditScope): Promise<LogTemplate[]> {
  const { department = [] } = await metadata.get(['department'])
  const numbers = departmentNo ? [departmentNo] : department.filter(each => each.shopId === shopId).map(({ no }) => no)
  const found = await Promise.all(numbers.map(async no =>
    pickSchemeItems('logTpl', await metadata.get(['logTpl'], { departments: { [shopId]: [no] } }))))
  return [...new Map(found.flat().reverse().map(template => [template.code, template])).values()].reverse()
}
