import { convertMoneyUnit } from '../format/money'
import { read, write } from '../request/calls'

/** A coupon or its rule. Its amounts travel in fen; here, as in all pages, they are yuan. */
export interface Coupon {
  amount?: number
  randomMin?: number
  randomMax?: number
  orderAmount?: number
  consumeAmount?: number
  couponRule?: Coupon
  [field: string]: unknown
}

const amounts = ['amount', 'randomMin', 'randomMax', 'orderAmount', 'consumeAmount'] as const

function withAmounts(coupon: Coupon, toFen?: true): Coupon {
  const converted = { ...coupon }
  for (const name of amounts) if (name in coupon) converted[name] = convertMoneyUnit(coupon[name], toFen)
  return converted
}

const customerCoupons = read<object | void, { list?: Coupon[] }>('GET /customer/{merchantId}/customer_coupon')

/** The coupons a customer holds. */
export async function getCustomerCoupons(query?: object) {
  const reply = await customerCoupons(query)
  if (reply.code !== 'SUCCESS' || !reply.content?.list) return reply
  const list = reply.content.list.map(coupon => ({
    ...withAmounts(coupon),
    ...(coupon.couponRule && { couponRule: withAmounts(coupon.couponRule) }),
  }))
  return { ...reply, content: { ...reply.content, list } }
}

export interface CouponQuery extends Coupon {
  /** All coupons at once, their amounts in fen. */
  _noFormat?: boolean
}

const allAtOnce = (isWanted: unknown) => (isWanted ? { limitPageSize: 0 } : {})

const coupons = read<CouponQuery, Coupon[]>('GET /mall/{merchantId}/coupon', {
  sends: ({ _noFormat, needCache: _, ...query }) => ({ ...withAmounts(query, true), ...allAtOnce(_noFormat) }),
})

/** The coupons a merchant offers. */
export async function getCoupons(query: CouponQuery = {}) {
  const reply = await coupons(query)
  const { code, success, content } = reply
  if (query._noFormat === true || code !== 'SUCCESS' || !success || !Array.isArray(content)) return reply
  return { ...reply, content: content.map(coupon => withAmounts(coupon)) }
}

export const getCouponPacks = read<CouponQuery>('GET /mall/{merchantId}/coupon_pack', {
  sends: ({ _noFormat, ...query }) => ({ ...query, ...allAtOnce(_noFormat) }),
})
export const getCouponActivities = read('GET /mall/{merchantId}/coupon_activity')
export const sendCustomerCoupons = write('POST /customer/{merchantId}/customer_coupon')

/** Coupons that customers bought on a group-buying platform. */
export const getDoymetCoupon = read('GET /customer/{merchantId}/doymet_customer_coupon')
export const writeOffDoymetOrder = write('POST /customer/{merchantId}/doymet_order/writeOff')
