import { provideServices } from '@/core/services'
import { createStorage } from '@/core/storage'

/** The services that the functions look at. All pages are there but those named, and all permissions but those withheld. */
export function startFunctions({ version = 'qyr', cooperation = 'Y', withheld = [] as string[], missing = [] as string[], now = 0 } = {}) {
  const permissions = new Proxy({}, { get: (_, code) => !withheld.includes(String(code)) })
  const metadata: any = {
    getConfig: () => permissions,
    getPositionByShopId: (positionNo: string) => (positionNo === 'FIRST' ? '顾问' : '美容师'),
    metadata: { merchantConfig: [{ educationalCooperation: cooperation }] },
    get: async () => ({}),
    getTs: () => now,
  }
  const theme: any = { version, showEducation: version === 'hemv', getMainColor: () => '#FE6C6C' }
  const router: any = { hasPage: (name?: string) => !!name && !missing.includes(name) }
  provideServices({ metadata, theme, router, db: createStorage() })
}
