import { read } from '../request/calls'
import type { Id } from '../wire'

export const getTransferStockBill = read<Id>('GET /stock/{merchantId}/transfer_stock_bill/:id')
export const getStockDetail = read('GET /stock/{merchantId}/stock_detail')
