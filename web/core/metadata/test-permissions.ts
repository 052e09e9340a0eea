import type { PermissionMap } from '../records/sign-in'
import { permissionCodes, type Permission } from '../records/permissions'

/**
 * Returns the permissions of a user who has been granted only these. Always contains the section "SGK", because permissions for work with
 * customers only count together with it.
 */
export const onlyPermissions = (...granted: Permission[]): PermissionMap => ({
  SGK: true,
  ...Object.fromEntries(granted.map(permission => [permissionCodes[permission], true])),
})

export const allPermissionsBut = (...withheld: Permission[]) =>
  onlyPermissions(...(Object.keys(permissionCodes) as Permission[]).filter(permission => !withheld.includes(permission)))
