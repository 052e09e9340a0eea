import { fen, id, list, number, optional, shape, text, time, type RecordOf } from '@/core/request/shape'

export interface TransferLine extends RecordOf<typeof transferLine> {}
const transferLine = shape({
  property: shape({ no: text, name: text, typeNo: optional(text) }),
  num: optional(number),
  unitPrice: optional(fen),
  amount: optional(fen),
})

export interface TransferBill extends RecordOf<typeof transferBill> {}
export const transferBill = shape({
  id,
  no: text,
  shopId: optional(id),
  shopUserName: optional(text),
  submitTs: optional(time),
  shopRemark: optional(text),
  detailList: list<TransferLine>(transferLine),
})

/** The units of a product in a shop's stock that expire on the same day. */
export interface StockEntry extends RecordOf<typeof stockEntry> {}
export const stockEntry = shape({ propertyNo: text, propertyName: text, typeNo: optional(text), quantity: optional(number) })
