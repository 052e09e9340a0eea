import { expect, test } from 'vitest'
import type { Coupon, CustomerCoupon } from '@/core/records/coupon'
import { couponStatus, ruleSections, summarizeRule } from './coupon-texts'

const noon = +new Date(2026, 11, 23, 12)
test.each<[string, CustomerCoupon['status'], number | undefined, string]>([
  ['on its last day', 'UN_USE', +new Date(2026, 11, 23), 'UN_USE'],
  ['a day later', 'UN_USE', +new Date(2026, 11, 22, 23), 'EXPIRED'],
  ['without an end', 'UN_USE', undefined, 'UN_USE'],
  ['used before it ended', 'USED', 1, 'USED'],
])('a coupon %s', (_, status, invalidEndTime, text) => expect(couponStatus({ status, invalidEndTime: invalidEndTime! }, noon)).toBe(text))

const offer = {
  service: [
    { no: 'S1', name: '补水' },
    { no: 'S2', name: '美白' },
  ],
}
const inShop = { type: 'MONEY', isEnableShop: 'Y', isEnableItem: 'Y', shopItems: ['S2', 'S1'], allowStages: ['MEMBER'], isOwnUse: 'Y' }

test.each<[string, object | undefined, string, string[]]>([
  [
    'for services',
    inShop,
    '指定项目可用（补水、美白），优惠券仅限本人使用',
    ['门店消费抵扣：指定项目可用（美白、补水） 限会员使用', '优惠券玩法：优惠券仅限本人使用'],
  ],
  ['for all the mall has', { type: 'MONEY', isEnableMall: 'Y', mallItems: [] }, '全部商品可用', ['商城购物抵扣：全部商品可用']],
  ['for a shop, without a word', { type: 'DISCOUNT', isEnableShop: 'Y' }, '', ['门店消费抵扣：']],
  ['without rules', undefined, '', []],
])('the rules of a coupon %s', (_, rule, line, sections) => {
  const couponRule = rule as Coupon
  expect(summarizeRule({ couponRule }, offer)).toBe(line)
  expect(ruleSections({ couponRule }, offer).map(({ name, rules }) => `${name}：${rules.join(' ')}`)).toEqual(sections)
})
