import { fenToYuan } from '@/core/format/money'
import type { CouponRule } from '@/core/records/coupon'
import type { Fen, Id } from '@/core/wire'

interface Named {
  id?: Id
  no?: string
  name: string
}

/** The items and shops of the merchant that coupon rules refer to. */
export interface Catalogue {
  mallItem?: readonly Named[]
  service?: readonly Named[]
  goods?: readonly Named[]
  pack?: readonly Named[]
  shop?: readonly Named[]
}

export const catalogueModels = ['mallItem', 'service', 'goods', 'pack', 'shop'] as const

/** The wording of coupon rules, which depends on where a coupon is shown. */
interface Words {
  leastOrder: (yuan: number) => string
  leastSpent: (yuan: number) => string
  goods: string
  /**
   * If a coupon is valid only for certain items, and all of them have been deleted, doesn't mention this limit. By default, the limit is
   * shown with empty brackets. In addition, a coupon for the shop without a list of items is described as valid for all items.
   */
  silentWhenGone?: boolean
  /** Whether a coupon without a list of items is valid for all items of the merchant's online shop ("mall"). */
  mallMeansAll?: boolean
  /** Lists names in the order of the coupon. By default, they are in the order of the catalogue. */
  inOwnOrder?: boolean
  stages?: (names: string[]) => string[]
  cards?: (rule: CouponRule) => string
  shops?: (names: string[]) => string
}

const stageNames = { POTENTIAL: '潜在客', TRIAL: '体验客', MEMBER: '会员', DANGER: '临界会员' }
const cardsFirst = '先使用会员卡打折，再用优惠券抵扣'
const couponFirst = '先抵扣优惠券，再使用会员卡打折'
const bothOff = '允许同时使用会员卡打折'

/** Wording for benefits that are about to expire. */
export const remindWords: Words = {
  leastOrder: yuan => `订单金额满${yuan}元使用`,
  leastSpent: yuan => `订单金额满${yuan}元可用`,
  goods: '产品',
  silentWhenGone: true,
  mallMeansAll: true,
  stages: names => names,
  cards({ type, isRuleCardDiscount, cardRuleType }) {
    if (type === 'DISCOUNT') return isRuleCardDiscount === 'Y' ? bothOff : ''
    return cardRuleType === 'DISCOUNT_FIRST' ? cardsFirst : couponFirst
  },
}

/** Wording for coupons that an employee can give to a customer, and for one-line summaries of the coupons that a customer has. */
export const giftWords: Words = {
  leastOrder: yuan => `订单金额满${yuan}元可用`,
  leastSpent: yuan => `消费金额满${yuan}元可用`,
  goods: '卖品',
}

/** Wording for the coupons that a customer has. Mentions all rules. */
export const holderWords: Words = {
  ...giftWords,
  inOwnOrder: true,
  stages: names => (names.length < 4 ? names.map(name => `限${name}使用`) : []),
  cards({ type, isRuleCardDiscount, cardRuleType }) {
    if (type === 'DISCOUNT') return isRuleCardDiscount === 'Y' ? bothOff : ''
    return cardRuleType ? { DISCOUNT_FIRST: cardsFirst, DEDUCTION_FIRST: couponFirst }[cardRuleType] : ''
  },
  shops: names => `使用门店：${names.join('、')}`,
}

/** Whether a flag of a rule is set. The server sends "Y" or "y". */
const isOn = (flag?: string) => flag?.toUpperCase() === 'Y'

function findNames(key: 'id' | 'no', wanted: readonly (Id | string)[], offered: readonly Named[] = [], inOwnOrder = false) {
  const is = (value: Id | string) => (item: Named) => String(item[key]) === String(value)
  return inOwnOrder
    ? wanted.flatMap(value => offered.find(is(value))?.name ?? [])
    : offered.filter(item => wanted.some(value => is(value)(item))).map(({ name }) => name)
}

/**
 * Returns texts about where and for what a coupon can be used, separately for the merchant's online shop (`mall`) and its salons (`shop`).
 * `mall` or `shop` is `undefined` if the coupon isn't valid there.
 */
export function describeCouponRules(rule: CouponRule, offer: Catalogue, words: Words) {
  /** Describes the items for which a coupon is valid, such as "指定项目可用（补水护理）". An empty list `wanted` means all items. */
  const limitedTo = (what: string, wanted: readonly (Id | string)[] | undefined, offered?: readonly Named[], key: 'id' | 'no' = 'no') => {
    if (!wanted) return ''
    if (!wanted.length) return `全部${what}可用`
    const names = findNames(key, wanted, offered, words.inOwnOrder)
    return names.length || !words.silentWhenGone ? `指定${what}可用（${names.join('、')}）` : ''
  }
  const least = (flag: string | undefined, amount: Fen | undefined, say: (yuan: number) => string) =>
    isOn(flag) && amount ? say(fenToYuan(amount)) : ''
  const mallItems = words.mallMeansAll && !isOn(rule.isEnableMallItem) ? [] : (rule.mallItems ?? (words.mallMeansAll ? [] : undefined))
  const stages = Object.entries(stageNames).flatMap(([code, name]) => (rule.allowStages?.includes(code) ? name : []))

  const mall = [
    least(rule.isEnableOrderAmount, rule.orderAmount, words.leastOrder),
    limitedTo('商品', mallItems, offer.mallItem, 'id'),
    rule.isNotAllowCard === 'Y' && '禁止同时使用会员卡',
  ]
  const shop = [
    least(rule.isEnableConsumeAmount, rule.consumeAmount, words.leastSpent),
    isOn(rule.isEnableItem) && limitedTo('项目', rule.shopItems ?? (words.silentWhenGone ? [] : undefined), offer.service),
    isOn(rule.isEnableGoods) && limitedTo(words.goods, rule.shopGoods ?? (words.silentWhenGone ? [] : undefined), offer.goods),
    isOn(rule.isEnablePackages) && limitedTo('套餐', rule.shopPackages ?? (words.silentWhenGone ? [] : undefined), offer.pack),
    ...(words.stages?.(stages) ?? []),
    words.cards?.(rule),
    words.shops && rule.allowShops?.length && words.shops(findNames('id', rule.allowShops, offer.shop, true)),
  ]
  const withoutEmpty = (texts: unknown[]) => texts.filter((text): text is string => !!text)
  return {
    mall: rule.isEnableMall === 'Y' ? withoutEmpty(mall) : undefined,
    shop: rule.isEnableShop === 'Y' ? withoutEmpty(shop) : undefined,
  }
}

export const describeUsageRules = ({ isAllowSend, isNotRepeat, isOwnUse }: CouponRule) => [
  ...(isAllowSend === 'Y' ? ['允许私发此券给顾客'] : []),
  ...(isNotRepeat === 'Y' ? ['禁止与其他优惠券叠加使用'] : []),
  ...(isOwnUse === 'Y' ? ['优惠券仅限本人使用'] : []),
]

export function describeCouponValue({
  type,
  amount = 0,
  randomMin = 0,
  randomMax = 0,
}: Pick<CouponRule, 'type' | 'amount' | 'randomMin' | 'randomMax'>) {
  if (type === 'RANDOM') return `${fenToYuan(randomMin)}-${fenToYuan(randomMax)}元随机`
  return type === 'DISCOUNT' ? `${fenToYuan(amount)}折` : `${fenToYuan(amount)}元定额`
}
