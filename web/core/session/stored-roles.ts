import { isRecord, parseJson } from '../json'
import type { UserPickerEntry } from '../records/sign-in'
import type { StorageWrapper } from '../storage'

const key = 'qyr_business_userPickerList'

/** Stores the roles that the user can switch to. They belong to a mobile number or, in WeCom, to a WeCom user. */
export const storeRoles = (db: StorageWrapper, roles: UserPickerEntry[], owner: { mobile: string } | { weComUserId: string }) =>
  db.setItem(key, JSON.stringify({ val: roles, timer: Date.now(), ...owner }))

/** Returns the roles that the user can switch to. Older versions of the app stored them as a record or list instead of JSON text. */
export function getStoredRoles(db: StorageWrapper): UserPickerEntry[] {
  const stored = db.getItem(key)
  const list = typeof stored === 'string' ? parseJson(stored) : stored
  const roles = isRecord(list) ? list.val : list
  return Array.isArray(roles) ? roles : []
}
