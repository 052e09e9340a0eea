import type { getStockDetail, getTransferStockBill } from '@/stock/calls/stock'
import type { Routes } from '../api'
import { found, ok } from '../replies'
import { seesShop } from '../sign-in/roles'
import { stockOf, transferBillsOf } from './stock'

export const stockRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getTransferStockBill>('GET /stock/{merchantId}/transfer_stock_bill/:id', ({ salon, me, id }) => {
    const bill = transferBillsOf(salon).get(id)
    return ok(found(bill && seesShop(me, bill.shopId) ? bill : undefined))
  })

  forStaff<typeof getStockDetail>('GET /stock/{merchantId}/stock_detail', ({ salon, me, query }) => {
    const entries = stockOf(salon).where(
      ({ shopId, invalidTime }) => seesShop(me, shopId) && shopId === Number(query.shopId) && invalidTime === Number(query.invalidTime),
    )
    return ok(entries.map(({ propertyNo, propertyName, typeNo, quantity }) => ({ propertyNo, propertyName, typeNo, quantity })))
  })
}
