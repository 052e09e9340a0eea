import type { EpochMs, Fen, YesNo } from '../wire'
import type { Person } from './staff'

/** A service or an article, as bills, bookings and courses name it. */
export interface Item extends Person {
  no: string
  shortName?: string
}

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

/** Several services and goods sold as one ("套餐"). */
export interface Pack extends Item {
  price?: Fen
}

export interface PropertyType {
  no: string
  name: string
  type: 'SERVICE' | 'GOODS'
}

export interface CardType extends Item {
  price: Fen
  bonusAmount: Fen
  serviceDiscount: number
  goodsDiscount: number
}

/** Goods of the online mall. */
export interface MallItem extends Person {
  /** Paths; the first picture is the cover. */
  images?: string[] | null
  price?: Fen
  originalPrice?: Fen
  /** "N" when it isn't sold any more. */
  isOnSale?: YesNo
  saleEndTime?: EpochMs
  /** "GROUP_BUYING" when several customers buy it together. */
  marketingType?: string
}
