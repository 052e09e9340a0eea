import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readId, readRecord, readShopId, readTimestamp } from '@/core/router/readers'
import type { EpochMs, Id } from '@/core/wire'

/** The subject of a notification about stock: a transfer bill (`id`), or the products of a shop that expire at `invalidTime`. */
export interface StockNotice {
  /** Kind of notification: "STOCK_TRANSFER", "STOCK_EXPIRING" or "STOCK_EXPIRED". */
  code?: string
  id?: Id
  /** The shop; 0 is head office. */
  shopId?: Id
  invalidTime?: EpochMs
}

declare module '@/core/router/pages' {
  interface Pages {
    demand: { params: { ext: StockNotice } }
  }
}

export const stockPages = {
  demand: {
    load: () => import('./stock-notice.vue'),
    reads: { ext: readRecord<StockNotice>({ id: readId, shopId: readShopId, invalidTime: readTimestamp }) },
    needs: ['ext'],
  },
} satisfies PageEntries

const notices = ['STOCK_TRANSFER', 'STOCK_EXPIRING', 'STOCK_EXPIRED']

export const stockOpenings: AreaOpenings = {
  pushModules: { STOCK: ({ ext }) => (notices.includes(ext.code ?? '') ? { name: 'demand', params: { ext } } : undefined) },
}
