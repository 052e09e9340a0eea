import { pickSchemeItems } from '@/core/metadata/scope'
import type { Customer } from '@/core/records/customer'
import { metadata } from '@/core/services'

/** The templates by which one writes about a customer: those of her shop and department. */
export async function templatesFor({ shopId = 0, departmentNo }: Customer) {
  const departments = { [shopId]: [departmentNo] }
  return pickSchemeItems('logTpl', await metadata.get(['logTpl'], { departments }))
}
