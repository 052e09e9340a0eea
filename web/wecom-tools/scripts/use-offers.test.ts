// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { provideStandIns, readAlways } from '@/core/test-services'
import { useOffers } from './use-offers'

test('a coupon isn’t sent if the name of its activity couldn’t be loaded, but texts are', async () => {
  provideStandIns({
    request: () => Promise.reject({ message: '系统繁忙' }),
    message: { error: () => undefined, showLoading: () => undefined, hideLoading: () => undefined },
    metadata: { read: readAlways([]) },
  })
  const { waitForOffers } = useOffers()
  await expect(waitForOffers([{ msgType: 'text', content: '您好' }])).resolves.toBe(true)
  await expect(waitForOffers([{ msgType: 'COUPON_ACTIVITY', content: [1] }])).rejects.toEqual({ message: '系统繁忙' })
})
