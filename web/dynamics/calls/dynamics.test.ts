import { expect, test, vi } from 'vitest'
import type { RequestClient } from '@/core/request/client'
import { provideServices } from '@/core/services'
import { getDailyActions } from './dynamics'

test('requests no records for head office, which has no customers of its own', async () => {
  const request = vi.fn().mockResolvedValue({ code: 'SUCCESS', content: null })
  provideServices({ request: request as unknown as RequestClient })
  expect(await getDailyActions({ shopIds: 0 })).toEqual({ code: 'SUCCESS', content: [] })
  expect(request).not.toHaveBeenCalled()
  await getDailyActions({ shopIds: [] })
  await getDailyActions({})
  expect(request).toHaveBeenCalledTimes(2)
})
