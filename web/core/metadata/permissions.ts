import { permissionCodes, type Permission } from '../records/permissions'
import { metadata } from '../services'
import { hasPermission } from './permission-map'

export type { Permission }

/** Whether the user has a permission and its section is switched on. The result is reactive. */
export const can = (permission: Permission) => hasPermission(metadata.getPermissions(), permissionCodes[permission])

/** Whether a permission is granted, even if its section is switched off. The result is reactive. */
export const isGranted = (permission: Permission) => !!metadata.getPermissions()[permissionCodes[permission]]
