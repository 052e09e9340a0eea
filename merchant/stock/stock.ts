import type { StockEntry, TransferBill } from '@/stock/records/stock'
import type { EpochMs, Id } from '@/core/wire'
import { perSalon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

interface StoredEntry extends StockEntry {
  id: Id
  shopId: Id
  invalidTime: EpochMs
}

/** Goods that shops have ordered from head office. Only `demo-stock.ts` adds these and the products below, and notifies the shops' owners. */
export const transferBillsOf = perSalon(({ id }) => new Table<TransferBill>(firstId(id)))
/** Products in the shops' stock that have expired or will soon expire. */
export const stockOf = perSalon(({ id }) => new Table<StoredEntry>(firstId(id)))
