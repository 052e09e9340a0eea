import type { PermissionMap } from '../records/sign-in'
import type { ManagerRole } from '../records/staff'
import { leadsShops } from './roles'

const sections = ['SSY', 'SGK', 'SYY', 'SLS', 'SMB', 'SBB', 'SYX', 'SSZ', 'SQT', 'SKC']

/** Groups of permissions in the section "settings". A group is switched off if none of its permissions is granted. */
const groups: Record<string, string[]> = {
  MSZ000: ['MSZ001', 'MSZ002', 'MSZ003'],
  MSZ010: ['MSZ011', 'MSZ012', 'MSZ013', 'MSZ014', 'MSZ015'],
  MSZ020: ['MSZ021', 'MSZ022', 'MSZ023', 'MSZ024', 'MSZ025', 'MSZ026', 'MSZ027'],
  MSZ030: ['MSZ031', 'MSZ032', 'MSZ033'],
  MSZ080: ['MSZ081'],
}

const settings = [...Object.entries(groups).flat(2), 'MSZ016', 'MSZ040', 'MSZ050', 'MSZ060', 'MSZ061', 'MSZ070']
const adviser = [
  'SSY',
  'MSY000',
  'MSY010',
  'SLS',
  'MLS000',
  'MLS001',
  'MLS002',
  'MLS003',
  'MLS010',
  'MLS020',
  'SBB',
  'SYX',
  'SKC',
  'SSZ',
  ...settings,
  'SQT',
  'MQT000',
  'MQT102',
]

/** Permissions that a role can't have, even if the merchant has granted them. */
const withheld: Record<ManagerRole, string[]> = {
  MERCHANT: [],
  SHOP: ['SYX', 'MSZ080', 'MSZ081'],
  FIRST: adviser,
  SECOND: [...adviser, 'SYY', 'MYY000'],
}

/**
 * Returns a copy of the permissions. Those that the role can't have are `false` in the copy, and so are groups in which nothing is granted.
 */
export function maskPermissions(granted: PermissionMap, role?: ManagerRole): PermissionMap {
  const map = { ...granted }
  if (role) {
    // Employees in a position that this version doesn't know get the fewest permissions.
    for (const code of withheld[role] ?? withheld.SECOND) map[code] = false
    map.MSZAccount = leadsShops(role)
  }
  for (const [group, items] of Object.entries(groups)) if (!items.some(item => map[item])) map[group] = false
  return map
}

/**
 * Whether a user with these permissions may do something. The section and group of `code` have to be granted, too, and a permission that is
 * limited to a number of days (`<code>_day`) doesn't count if this is 0.
 */
export function hasPermission(map: PermissionMap, code: string) {
  const section = `S${code.slice(1, 3)}`
  const isSetting = section === 'SSZ' && code.includes('MSZ')
  const needed = [...(sections.includes(section) ? [section] : []), ...(isSetting ? [`${code.slice(0, -1)}0`] : []), code]
  const days = map[`${code}_day`]
  return needed.every(each => map[each]) && (days == null || !!Number(days))
}
