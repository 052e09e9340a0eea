import { expect, test, vi } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { useEarnings } from './use-earnings'

vi.mock('@/core/calls/staff', () => ({ loadOwnRecord: async () => ({ id: 1, openId: 'wallet' }) }))
vi.mock('../calls/promotion', () => ({
  getEarnings: async () => ({ code: 'SUCCESS', content: {} }),
  getEarningHistory: async () => ({ code: 'SUCCESS', content: [] }),
}))

test('the withdrawal can be opened again after its page has failed to load', async () => {
  const push = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(true)
  provideStandIns({
    metadata: { getMuser: () => ({ id: 1 }), getMerchantId: () => 1 },
    message: { showLoading: vi.fn(), hideLoading: vi.fn() },
    router: { push },
  })
  const { openWithdrawal } = useEarnings()
  await expect(openWithdrawal()).rejects.toThrow('offline')
  await openWithdrawal()
  expect(push).toHaveBeenCalledTimes(2)
})
