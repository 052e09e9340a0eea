import { code, fen, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { namedRecord } from './named'

export interface Item extends RecordOf<typeof item> {}
export const item = shape({ ...namedRecord.fields, no: text, shortName: optional(text) })

export interface Service extends RecordOf<typeof service> {}
export const service = shape({
  ...item.fields,
  typeNo: text,
  propertyType: code<'SERVICE'>,
  price: optional(fen),
  minutes: optional(number),
  status: code<'NORMAL'>,
})

export interface Goods extends RecordOf<typeof goods> {}
export const goods = shape({
  ...item.fields,
  typeNo: text,
  propertyType: code<'GOODS'>,
  price: optional(fen),
  status: code<'NORMAL'>,
})

/** A package: several services and products that are sold together. */
export interface Pack extends RecordOf<typeof pack> {}
export const pack = shape({ ...item.fields, price: optional(fen) })

export interface PropertyType extends RecordOf<typeof propertyType> {}
export const propertyType = shape({ no: text, name: text, type: code<'SERVICE' | 'GOODS'>, status: optional(text) })

export interface CardType extends RecordOf<typeof cardType> {}
export const cardType = shape({
  ...item.fields,
  price: optional(fen),
  bonusAmount: optional(fen),
  serviceDiscount: optional(number),
  goodsDiscount: optional(number),
})

export interface MallItem extends RecordOf<typeof mallItem> {}
export const mallItem = shape({
  ...namedRecord.fields,
  /** Pictures of the product. The first picture is the cover. */
  images: nullable(list(text)),
  price: optional(fen),
  originalPrice: optional(fen),
  isOnSale: optional(yesNo),
  saleEndTime: optional(time),
  /** "GROUP_BUYING" if the product is only sold when several customers buy it together. */
  marketingType: optional(text),
})
