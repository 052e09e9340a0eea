// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { provideStandIns, readAlways } from '@/core/test-services'
import { useOffers } from './use-offers'

test('coupons and products aren’t sent if their data couldn’t be loaded, but texts are', async () => {
  // Coupon activities fail because `request` rejects, but products fail because `get` resolves
  // without `mallItem`, hence the two different messages below.
  provideStandIns({
    request: () => Promise.reject({ message: '系统繁忙' }),
    message: { error: () => undefined, showLoading: () => undefined, hideLoading: () => undefined },
    metadata: { read: readAlways([]), get: async () => ({}) },
  })
  const { waitForOffers } = useOffers()
  // A text refers to no offers, so `waitForOffers` skips both checks and resolves although nothing
  // has loaded.
  await expect(waitForOffers([{ msgType: 'text', content: '您好' }])).resolves.toBe(true)
  await expect(waitForOffers([{ msgType: 'COUPON_ACTIVITY', content: [1] }])).rejects.toEqual({ message: '系统繁忙' })
  await expect(waitForOffers([{ msgType: 'MALL_ITEM', content: [1] }])).rejects.toEqual({ message: '商品加载失败，请重试' })
})
