import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id } from '../wire'

export interface TransferLine {
  property: { no: string; name: string; typeNo?: string }
  num: number
  unitPrice: Fen
  amount: Fen
}
const transferLine = shape<TransferLine>({
  property: shape<TransferLine['property']>({ no: text, name: text }, { typeNo: text }), num: number, unitPrice: number, amount: number,
}, {})

export interface TransferBill {
  id: Id
  no: string
  shopId: Id
  shopUserName?: string
  submitTs: EpochMs
  shopRemark?: string
  detailList: TransferLine[]
}
export const transferBill = shape<TransferBill>(
  { id: number, no: text, shopId: number, submitTs: time, detailList: list(transferLine) },
  { shopUserName: text, shopRemark: text },
)

/** The units of a product in a shop's stock that expire on the same day. */
export interface StockEntry {
  propertyNo: string
  propertyName: string
  typeNo?: string
  quantity: number
}
export const stockEntry = shape<StockEntry>({ propertyNo: text, propertyName: text, quantity: number }, { typeNo: text })
