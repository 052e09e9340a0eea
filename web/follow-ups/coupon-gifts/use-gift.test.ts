import { expect, test, vi } from 'vitest'
import type { Coupon } from '@/core/records/coupon'
import type { RequestOptions } from '@/core/request/client'
import { answerOnce, provideStandIns } from '@/core/test-services'
import { useGift } from './use-gift'

test('after a lost response, a gift in another chat first reports the lost one, and gives nothing', async () => {
  const offered = [{ id: 1, name: '生日礼金' } as Coupon]
  const [showToast, give] = [vi.fn(), vi.fn(() => ({ code: 'SUCCESS', content: null }))]
  const answer = answerOnce()
  let isLost = true
  /** The server. Its responses are lost until `isLost` is reset. */
  async function request({ identity }: RequestOptions) {
    const reply = answer(identity, give)
    if (isLost) throw { status: '500', message: '当前网络异常' }
    return reply
  }
  provideStandIns({ message: { error: vi.fn(), hideToast: vi.fn(), showToast }, request })
  const giveAgain = () => useGift().giveCoupons(5, { coupons: [...offered], packs: [] }, offered)

  expect(await giveAgain()).toBeUndefined()
  isLost = false
  await giveAgain()
  expect([showToast.mock.lastCall, give.mock.calls.length]).toEqual([[{ title: '上次选择的优惠券已赠送' }], 1])
  await giveAgain()
  expect([showToast.mock.lastCall, give.mock.calls.length]).toEqual([[{ title: '赠送成功' }], 2])
})
