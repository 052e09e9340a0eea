import type { PermissionMap } from '../records/sign-in'
import { permissionCodes, type Permission } from './permissions'

/** Returns a permission map that contains only the given permissions. */
export const onlyPermissions = (...granted: Permission[]): PermissionMap =>
  ({ SGK: true, ...Object.fromEntries(granted.map(permission => [permissionCodes[permission], true])) })

/** Returns a permission map that contains all permissions except the given ones. */
export const allPermissionsBut = (...withheld: Permission[]) =>
  onlyPermissions(...(Object.keys(permissionCodes) as Permission[]).filter(permission => !withheld.includes(permission)))
