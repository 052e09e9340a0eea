import type { PermissionMap } from '../records/sign-in'
import { permissionCodes, type Permission } from './permissions'

/** A permission map with only some permissions. */
export const onlyPermissions = (...granted: Permission[]): PermissionMap =>
  ({ SGK: true, ...Object.fromEntries(granted.map(permission => [permissionCodes[permission], true])) })

/** A permission map with all permissions but some. */
export const allPermissionsBut = (...withheld: Permission[]) =>
  onlyPermissions(...(Object.keys(permissionCodes) as Permission[]).filter(permission => !withheld.includes(permission)))
