import type { ActionType } from '@/core/records/action'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { readScheme } from '@/salon/shop-config/read-scheme'
import { departmentsOf } from '@/salon/org-selector/org-lists'

/**
 * Settings that a shop needs for a type of to-do, such as the length of an absence. Without them, the system doesn't create such
 * to-dos.
 */
const neededSettings: Record<string, string[]> = {
  SERVICE_WARN: ['thresholdServiceWarn'],
  SERVICE_DANGER: ['thresholdServiceDanger'],
  RIGHTS: ['thresholdAmountDanger', 'thresholdTimesDanger'],
}

export function withoutUnused(types: ActionType[], [settings]: Record<string, unknown>[]) {
  return types.filter(({ code = '' }) => !settings || (neededSettings[code] ?? []).every(name => settings[name]))
}

export async function readUsedTypes(shopId: Id) {
  const { department = [] } = await metadata.get(['department'])
  const departments = departmentsOf([shopId], department).map(({ no }) => no)
  const { actionType, customerConfig } = await readScheme(['actionType', 'customerConfig'], shopId, departments)
  return withoutUnused(actionType, customerConfig)
}
