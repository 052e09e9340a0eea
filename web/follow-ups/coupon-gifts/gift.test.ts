import { expect, test } from 'vitest'
import type { Coupon } from '@/core/records/coupon'
import { listGiftedCoupons } from './gift'

const coupon = (id: number) => ({ id, name: `${id}`, type: 'MONEY', amount: 1990, validType: 'FIXED' }) as Coupon
const offered = [coupon(1), coupon(2)]
const pack = (...ids: number[]) => ({ id: 9, name: '组合', coupons: ids.map(couponId => ({ couponId, num: 2 })) })

test.each([
  [
    'a coupon and a pack',
    { coupons: [offered[0]!], packs: [pack(1, 2)] },
    [
      [1, 1, undefined],
      [1, 2, 9],
      [2, 2, 9],
    ],
  ],
  ['a pack with a coupon that is gone', { coupons: [offered[0]!], packs: [pack(1, 3)] }, []],
  ['nothing', { coupons: [], packs: [] }, []],
])('%s', (_, gift, sent) =>
  expect(listGiftedCoupons(gift, offered).map(({ coupon, num, couponPackId }) => [coupon.id, num, couponPackId])).toEqual(sent),
)
