// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { getNow } from '../format/clock'
import { startCore } from '../test-core'

test('a call carries the merchant, the person, her role and the edition', async () => {
  const { request, sent, theme } = startCore(() => ({}))
  Object.assign(theme, { version: 'qyrycb', requestVersion: '' })
  await request({ url: 'report/{MERCHANTID}/day', params: '{"day":1,"shopIds":[5,6],"none":null}' })
  expect(sent[0]).toMatchObject({
    method: 'GET',
    path: '/report/12/day',
    query: { day: '1', shopIds: '5,6', dataRole: 'FIRST' },
    headers: { merchantId: '12', shopId: '5', userId: '9', lang: 'zh_CN', channelType: 'qyr', Authorization: 'Bearer old' },
  })
  expect(sent[0]!.headers.zoneId).toMatch(/^UTC[+-]\d\d:\d\d$/)
  expect(sent[0]!.query).not.toHaveProperty('none')
})

test.each([
  [
    { method: 'PATCH', data: { name: 'a' } },
    { method: 'POST', query: { is_patch: '1' }, body: { name: 'a', dataRole: 'FIRST' } },
  ],
  [{ method: 'POST', data: [1, 2] }, { body: [1, 2] }],
  [{ method: 'DELETE', params: { id: 3 } }, { query: { id: '3', dataRole: 'FIRST' } }],
  [{ params: { requestId: 'a' } }, { query: { requestId: 'a' } }],
  [{ method: 'POST', data: '{"a":1}', not_managerRole: true }, { body: { a: 1 } }],
  [{ method: 'POST', data: { a: 1 }, not_token: true }, { body: { a: 1 } }],
])('%o arrives as %o', async (options, arrived) => {
  const { request, sent } = startCore(() => ({}))
  await request({ url: '/x', ...options })
  expect(sent[0]).toMatchObject(arrived)
})

test("a call to another merchant keeps that merchant's address and says nothing of this one", async () => {
  const { request, sent } = startCore(() => ({}))
  await request({ url: '/mall/77/code', userMerchantId: 77, not_token: true })
  expect(sent[0]!.path).toBe('/mall/77/code')
  expect(Object.keys(sent[0]!.headers)).not.toEqual(expect.arrayContaining(['merchantId']))
  expect(sent[0]!.headers).not.toHaveProperty('Authorization')
})

test('an address of somebody else never gets the token', async () => {
  const { request, sent } = startCore(() => ({}))
  await request({ url: 'https://elsewhere.test/?https://salon.test/api/' })
  expect(sent[0]!.path).toBe('/https://elsewhere.test/')
})

test('a double tap is sent once, and only the first call lets the next one through', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  let answer = () => {}
  const { request, sent } = startCore(() => new Promise(resolve => (answer = () => resolve({}))))
  const save = { url: '/save', method: 'POST', mutex: true, mutexTime: 1000, not_managerRole: true }
  const first = request(save)
  await expect(request(save)).rejects.toMatchObject({ code: 'mutex request' })
  await expect(request(save)).rejects.toMatchObject({ code: 'mutex request' })
  answer()
  await first
  vi.advanceTimersByTime(999)
  await expect(request(save)).rejects.toMatchObject({ code: 'mutex request' })
  vi.advanceTimersByTime(1)
  vi.useRealTimers()
  const second = request(save)
  await vi.waitFor(() => expect(sent).toHaveLength(2))
  answer()
  await second
})

test.each([
  [
    { status: 404, body: { message: 'own words' } },
    { status: 404, message: '当前网络异常！', data: { message: 'own words' } },
  ],
  [
    { status: 503, body: 'down' },
    { status: 503, message: '当前网络异常' },
  ],
  [{ body: '<html>Wi-Fi sign-in</html>' }, { status: '500', message: '当前网络异常，请检查您的网络设置！' }],
])('a response of %o is a failure, which the caller shows', async (response, failure) => {
  const { request, toasts } = startCore(() => response)
  await expect(request({ url: '/x' })).rejects.toMatchObject(failure)
  expect(toasts()).toEqual([])
})

test('a server that keeps silent is given up after 20 s', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const { request } = startCore(() => ({}))
  vi.stubGlobal('fetch', (_: string, { signal }: RequestInit) => new Promise((_, reject) => signal!.addEventListener('abort', reject)))
  const waiting = expect(request({ url: '/x', not_token: true })).rejects.toMatchObject({ code: 'netError' })
  await vi.advanceTimersByTimeAsync(20_000)
  vi.useRealTimers()
  await waiting
})

test('a failure carries neither token nor password', async () => {
  const { request } = startCore(() => ({ status: 500 }))
  const data = { mobile: '138', password: 'geheim', refreshToken: 'geheim' }
  const failure = await request({ url: '/login', method: 'POST', data, headers: { Authorization: 'geheim' } }).catch(one => one)
  expect(failure.config.data.mobile).toBe('138')
  expect(JSON.stringify(failure)).not.toMatch(/geheim|Bearer/)
})

test("replies set the app's clock, and one without a body is an empty record", async () => {
  const date = 'Sun, 01 Mar 2026 08:00:00 GMT'
  const { request } = startCore(() => ({ body: '', headers: { date } }))
  expect(await request({ url: '/x' })).toEqual({})
  expect(Math.abs(getNow() - Date.parse(date))).toBeLessThan(1000)
})

test('where the server says null, nothing is there', async () => {
  const { request } = startCore(() => ({ body: { code: 'SUCCESS', content: { bills: null, customers: [{ shopId: null }] } } }))
  const { content } = await request<{ bills?: []; customers: { shopId?: number }[] }>({ url: '/x' })
  const {
    bills = [],
    customers: [{ shopId = 5 } = {}],
  } = content
  expect([bills, shopId]).toEqual([[], 5])
})
