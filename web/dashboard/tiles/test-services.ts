import type { Permission } from '@/core/metadata/permissions'
import { allPermissionsBut } from '@/core/metadata/test-permissions'
import { provideServices } from '@/core/services'
import { createStorage } from '@/core/storage'

/**
 * Provides the services that the tiles use. The user has all permissions except `withheld`. With `cooperation` "N", the merchant has no
 * phase plans.
 */
export function provideTileServices({ version = 'qyr', cooperation = 'Y', withheld = [] as Permission[] } = {}) {
  const metadata: any = {
    getPermissions: () => allPermissionsBut(...withheld),
    getPositionByShopId: (positionNo: string) => (positionNo === 'FIRST' ? '顾问' : '美容师'),
    read: () => [{ educationalCooperation: cooperation }],
  }
  const theme: any = { version, showEducation: version === 'hemv', getMainColor: () => '#FE6C6C' }
  provideServices({ metadata, theme, db: createStorage() })
}
