import { stockEntry, transferBill, type StockEntry, type TransferBill } from '../records/stock'
import { read } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { EpochMs, Id } from '@/core/wire'

export const getTransferStockBill = read<Id, TransferBill>('GET /stock/{merchantId}/transfer_stock_bill/:id', { returns: transferBill })

export const getStockDetail = read<{ optType: 'invalidTime'; shopId?: Id; invalidTime?: EpochMs }, StockEntry[]>(
  'GET /stock/{merchantId}/stock_detail',
  { returns: list(stockEntry) },
)
