import { expect, test } from 'vitest'
import type { CouponRule } from '@/core/records/coupon'
import { describeCouponRules, describeCouponValue, giftWords, holderWords, remindWords } from './rules'

const offer = {
  mallItem: [
    { id: 1, name: '面膜' },
    { id: 2, name: '精华' },
  ],
  service: [
    { id: 1, no: 'S1', name: '补水' },
    { id: 2, no: 'S2', name: '美白' },
  ],
  goods: [{ id: 1, no: 'G1', name: '乳液' }],
  shop: [{ id: 11, name: '徐汇店' }],
}
const mall = { type: 'MONEY', isEnableMall: 'Y', isEnableOrderAmount: 'Y', orderAmount: 19900 } as const
const shop = { type: 'MONEY', isEnableShop: 'Y' } as const

test.each<[string, CouponRule, typeof giftWords, string[] | undefined, string[] | undefined]>([
  [
    "a gift for some goods of the mall, in the catalogue's order",
    { ...mall, isEnableMallItem: 'Y', mallItems: [2, 1] },
    giftWords,
    ['订单金额满199元可用', '指定商品可用（面膜、精华）'],
    undefined,
  ],
  [
    "a customer's coupon, in the coupon's order",
    { ...mall, isEnableMallItem: 'Y', mallItems: [2, 1], isNotAllowCard: 'Y' },
    holderWords,
    ['订单金额满199元可用', '指定商品可用（精华、面膜）', '禁止同时使用会员卡'],
    undefined,
  ],
  [
    'goods that are gone',
    { ...mall, isEnableMallItem: 'Y', mallItems: [9] },
    giftWords,
    ['订单金额满199元可用', '指定商品可用（）'],
    undefined,
  ],
  [
    'a reminder of goods that are gone',
    { ...mall, isEnableMallItem: 'Y', mallItems: [9] },
    remindWords,
    ['订单金额满199元使用'],
    undefined,
  ],
  ['a reminder without a list', mall, remindWords, ['订单金额满199元使用', '全部商品可用'], undefined],
  [
    'a gift for a shop',
    { ...shop, isEnableConsumeAmount: 'Y', consumeAmount: 850, isEnableItem: 'Y', shopItems: ['S2'], isEnableGoods: 'Y', shopGoods: [] },
    giftWords,
    undefined,
    ['消费金额满8.5元可用', '指定项目可用（美白）', '全部卖品可用'],
  ],
  [
    'a reminder for a shop',
    { ...shop, isEnableGoods: 'Y', shopGoods: ['G1'], allowStages: ['TRIAL'] },
    remindWords,
    undefined,
    ['指定产品可用（乳液）', '体验客', '先抵扣优惠券，再使用会员卡打折'],
  ],
  [
    "a customer's coupon for a shop",
    { ...shop, allowStages: ['MEMBER', 'TRIAL'], cardRuleType: 'DISCOUNT_FIRST', allowShops: [11] },
    holderWords,
    undefined,
    ['限体验客使用', '限会员使用', '先使用会员卡打折，再用优惠券抵扣', '使用门店：徐汇店'],
  ],
  [
    'a discount for everybody',
    { ...shop, type: 'DISCOUNT', allowStages: ['MEMBER', 'TRIAL', 'POTENTIAL', 'DANGER'], cardRuleType: 'DISCOUNT_FIRST' },
    holderWords,
    undefined,
    [],
  ],
])('%s', (_, rule, words, inMall, inShop) => expect(describeCouponRules(rule, offer, words)).toEqual({ mall: inMall, shop: inShop }))

test.each([
  [{ type: 'MONEY', amount: 1990 }, '19.9元定额'],
  [{ type: 'RANDOM', randomMin: 100, randomMax: 2000 }, '1-20元随机'],
  [{ type: 'DISCOUNT', amount: 850 }, '8.5折'],
] as const)('%j', (coupon, worth) => expect(describeCouponValue(coupon)).toBe(worth))
