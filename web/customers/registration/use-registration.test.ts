import { beforeEach, expect, test, vi } from 'vitest'
import type { RequestOptions } from '@/core/request/client'
import { answerOnce, provideStandIns, readAlways } from '@/core/test-services'
import { openModals } from '@/runtime/dialogs'
import { useRegistration } from './use-registration'

const customer = { id: 5, name: '林春芳', mobile: '13912345678' }
const offline = { message: '当前网络异常' }

/** The customers that the server has registered. `changes` lists the later changes that it has received. */
let registered: object[]
let changes: unknown[]
let isOffline: boolean
/** Called when the server checks the mobile number, before it answers. */
let beforeCheck: () => unknown
const message = { error: vi.fn(), showToast: vi.fn(), showLoading: vi.fn(), hideLoading: vi.fn(), hideToast: vi.fn() }

let answer: ReturnType<typeof answerOnce>

/** The server. The response to the first registration is lost, and then the connection stays broken until `isOffline` is reset. */
async function request({ url, method, data, identity }: RequestOptions) {
  if (isOffline) throw offline
  if (url.includes('customer_mobile_check')) {
    await beforeCheck()
    return { code: registered.length ? 'ADD_CUSTOMER_MOBILE_EXISTS' : 'SUCCESS' }
  }
  if (method === 'PATCH') changes.push(data)
  if (method !== 'POST') return { code: 'SUCCESS' }
  const reply = answer(identity, () => {
    registered.push(customer)
    isOffline = true
    return { code: 'SUCCESS', content: customer }
  })
  if (isOffline) throw offline
  return reply
}

/** Opens the form and fills in a customer. */
function open() {
  const onRegistered = vi.fn()
  const form = useRegistration({ shopId: 11, askAboutInvalid: async () => 'anew', onRegistered })
  Object.assign(form.draft.value, { name: customer.name, mobile: customer.mobile, sourceCode: 'STREET' })
  return { ...form, onRegistered }
}

beforeEach(() => {
  registered = []
  answer = answerOnce()
  changes = []
  isOffline = false
  beforeCheck = () => undefined
  provideStandIns({
    request: request,
    message: message,
    metadata: { get: async () => ({}), read: readAlways([]), getUser: async () => ({}), getInterConfig: () => ({}) },
  })
})

test('after a lost response, the customer is registered once, with what was changed since', async () => {
  const { draft, save, onRegistered } = open()
  await save()
  expect(message.error).toHaveBeenCalledWith(offline.message)
  isOffline = false
  draft.value.name = '林春芬'
  await save()
  expect(registered).toHaveLength(1)
  expect(changes).toMatchObject([{ customerIds: [5], shopId: 11, name: '林春芬' }])
  expect(onRegistered).toHaveBeenCalledWith({ ...customer, name: '林春芬' })
})

test('a form that is discarded while the number is checked registers no customer', async () => {
  const { save, confirmLeave } = open()
  beforeCheck = async () => {
    const leaving = confirmLeave()
    openModals()[0]!.answer(true)
    await leaving
  }
  expect(await save()).toBe(false)
  expect(registered).toEqual([])
})
