import { expect, it } from 'vitest'
import { onlyPermissions } from '@/core/metadata/test-permissions'
import type { PermissionMap } from '@/core/records/sign-in'
import type { SignedInUser } from '@/core/records/staff'
import { provideStandIns } from '@/core/test-services'
import { logPermissions, type LogAction } from './log-permissions'

const all = 'edit remove pin hide annotate'
const reading = 'hide annotate'

it.each<[string, SignedInUser, number | undefined, string]>([
  ['head office', { managerRole: 'MERCHANT' }, 3, all],
  ['an employee of the author’s shop', { managerRole: 'SECOND', shopId: 3 }, 3, all],
  ['a shop that doesn’t allow others to change its logs', { managerRole: 'SHOP', shopId: 1 }, 3, reading],
  ['a shop that allows it', { managerRole: 'SHOP', shopId: 1 }, 2, all],
  ['an author without a shop', { managerRole: 'SECOND', shopId: 1 }, undefined, all],
])('%s', (_, user, shopId, allowed) => {
  const log = { createUser: { id: 9, name: '沈雯', shopId } }
  const offered = (permissions: PermissionMap) => {
    provideStandIns({ metadata: { getPermissions: () => permissions } })
    return (Object.keys(logPermissions) as LogAction[])
      .filter(action => logPermissions[action](log, { user, openShops: new Set([2]) }))
      .join(' ')
  }
  expect(offered(onlyPermissions('deleteServiceLogs'))).toBe(allowed)
  expect(offered({})).toBe(allowed.replace('remove ', ''))
})
