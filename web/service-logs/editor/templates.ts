import { pickSchemeItems } from '@/core/metadata/scope'
import type { Customer } from '@/core/records/customer'
import { metadata } from '@/core/services'

/** Loads the log templates that the customer's shop and department use. */
export async function loadTemplates({ shopId = 0, departmentNo }: Customer) {
  const departments = { [shopId]: [departmentNo] }
  return pickSchemeItems('logTpl', await metadata.get(['logTpl'], { departments }))
}
