import { expect, it } from 'vitest'
import { onlyPermissions } from '@/core/metadata/test-permissions'
import type { PermissionMap } from '@/core/records/sign-in'
import type { SignedInUser } from '@/core/records/staff'
import { provideServices } from '@/core/services'
import { logPermissions, type LogAction } from './log-permissions'

const changes = 'edit remove pin hide annotate'
const looks = 'hide annotate'

it.each<[string, SignedInUser, number | undefined, string]>([
  ['head office changes all', { managerRole: 'MERCHANT' }, 3, changes],
  ['a colleague of the author', { managerRole: 'SECOND', shopId: 3 }, 3, changes],
  ['another shop keeps its logs to itself', { managerRole: 'SHOP', shopId: 1 }, 3, looks],
  ['another shop shares them', { managerRole: 'SHOP', shopId: 1 }, 2, changes],
  ['the author has no shop', { managerRole: 'SECOND', shopId: 1 }, undefined, changes],
])('%s', (_, user, shopId, allowed) => {
  const log = { createUser: { id: 9, name: '沈雯', shopId } }
  const offered = (permissions: PermissionMap) => {
    provideServices({ metadata: { getPermissions: () => permissions } as never })
    return (Object.keys(logPermissions) as LogAction[]).filter(action => logPermissions[action](log, { user, openShops: new Set([2]) })).join(' ')
  }
  expect(offered(onlyPermissions('deleteServiceLogs'))).toBe(allowed)
  expect(offered({})).toBe(allowed.replace('remove ', ''))
})
