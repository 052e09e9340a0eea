import { expect, test, vi } from 'vitest'
import { provideServices } from '@/core/services'
import { useRegistration } from './use-registration'

test('a customer whose registration was not answered is taken as registered, not as somebody with the same number', async () => {
  const her = { id: 5, name: '林春芳', mobile: '13912345678' }
  const known: object[] = []
  const request = vi.fn(async ({ url, method }: { url: string; method?: string }) => {
    if (url.includes('search_new')) return { code: 'SUCCESS', content: known }
    if (url.includes('customer_mobile_check')) return { code: known.length ? 'ADD_CUSTOMER_MOBILE_EXISTS' : 'SUCCESS' }
    if (method !== 'POST') return { code: 'SUCCESS' }
    known.push(her)
    throw { message: '当前网络异常' }
  })
  const message = { error: vi.fn(), showToast: vi.fn(), showLoading: vi.fn(), hideLoading: vi.fn() }
  provideServices({
    request: request as never,
    message: message as never,
    metadata: { get: async () => ({}), getUser: async () => ({}), getInterConfig: () => ({}) } as never,
  })
  const done = vi.fn()
  const { draft, save } = useRegistration({ shopId: 11, askAboutInvalid: async () => 'anew', done })
  Object.assign(draft.value, { name: her.name, mobile: her.mobile, sourceCode: 'STREET' })
  await save()
  expect(message.error).toHaveBeenCalledWith('当前网络异常')
  await save()
  expect(done).toHaveBeenCalledWith(her)
  expect(known).toHaveLength(1)
})
