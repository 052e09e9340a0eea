import { shape, text } from '../request/shape'
import type { EpochMs, Fen, ImagePath, YesNo } from '../wire'
import { namedRecord, type NamedRecord } from './named'

export interface Item extends NamedRecord {
  no: string
  shortName?: string
}
export const item = shape<Item, NamedRecord>({ no: text }, { shortName: text }, namedRecord)

export interface Service extends Item {
  typeNo: string
  propertyType: 'SERVICE'
  price: Fen
  minutes: number
  status: 'NORMAL'
}

export interface Goods extends Item {
  typeNo: string
  propertyType: 'GOODS'
  price: Fen
  status: 'NORMAL'
}

/** A package: several services and products that are sold together. */
export interface Pack extends Item {
  price?: Fen
}

export interface PropertyType {
  no: string
  name: string
  type: 'SERVICE' | 'GOODS'
  status?: string
}

export interface CardType extends Item {
  price: Fen
  bonusAmount: Fen
  serviceDiscount: number
  goodsDiscount: number
}

export interface MallItem extends NamedRecord {
  /** Pictures of the product. The first one is the cover. */
  images?: ImagePath[] | null
  price?: Fen
  originalPrice?: Fen
  isOnSale?: YesNo
  saleEndTime?: EpochMs
  /** "GROUP_BUYING" if the product is only sold when several customers buy it together. */
  marketingType?: string
}
