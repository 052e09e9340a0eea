import { shape, text } from '../request/shape'
import type { EpochMs, Fen, YesNo } from '../wire'
import { namedRecord, type NamedRecord } from './named'

/** A service or product, as bills, bookings and treatment courses name it. */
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

/** Several services and products sold as one ("套餐"). */
export interface Pack extends Item {
  price?: Fen
}

export interface PropertyType {
  no: string
  name: string
  type: 'SERVICE' | 'GOODS'
  /** "NORMAL" if it is in use. */
  status?: string
}

export interface CardType extends Item {
  price: Fen
  bonusAmount: Fen
  serviceDiscount: number
  goodsDiscount: number
}

/** A product of the online mall. */
export interface MallItem extends NamedRecord {
  /** Paths; the first picture is the cover. */
  images?: string[] | null
  price?: Fen
  originalPrice?: Fen
  /** "N" if it isn't sold any more. */
  isOnSale?: YesNo
  saleEndTime?: EpochMs
  /** "GROUP_BUYING" if several customers buy it together. */
  marketingType?: string
}
