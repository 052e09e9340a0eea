import { expect, test, vi } from 'vitest'
import type { RequestOptions } from '@/core/request/client'
import { provideStandIns, readAlways } from '@/core/test-services'
import { openModals } from '@/runtime/dialogs'
import { useRegistration } from './use-registration'

test('a form that is discarded while the number is checked registers no customer', async () => {
  const request = vi.fn(async ({ url }: RequestOptions) => {
    if (url.includes('customer_mobile_check')) {
      const leaving = confirmLeave()
      openModals()[0]!.answer(true)
      await leaving
    }
    return { code: 'SUCCESS' }
  })
  provideStandIns({
    request,
    message: { showLoading: vi.fn(), hideLoading: vi.fn() },
    metadata: { get: async () => ({}), read: readAlways([]), getUser: async () => ({}), getInterConfig: () => ({}) },
  })
  const { draft, save, confirmLeave } = useRegistration({ shopId: 11, askAboutInvalid: async () => 'anew', onRegistered: vi.fn() })
  Object.assign(draft.value, { name: '林春芳', mobile: '13912345678', sourceCode: 'STREET' })
  expect(await save()).toBe(false)
  expect(request.mock.calls.filter(([{ method }]) => method === 'POST')).toEqual([])
})
