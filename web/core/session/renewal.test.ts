// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { loginContent, startCore, type SentCall } from '../test-core'

const refused = (code: string) => ({ status: 401, body: { code, message: `${code}!` } })
const served = { body: { code: 'SUCCESS', content: 'served' } }
const signedIn = { body: { code: 'SUCCESS', content: loginContent() } }
const tokenOf = ({ headers }: SentCall) => headers.Authorization?.replace('Bearer ', '')
const staffRecord = { body: { code: 'SUCCESS', content: { status: 'NORMAL', shopId: 5 } } }

/** A server that accepts only the token "new" and answers sign-ins with the given function. */
const onlyNew =
  (login: () => object, refusal = refused('INVALID_TOKEN')) =>
  async (call: SentCall) => {
    if (call.path === '/login') return login()
    if (tokenOf(call) !== 'new') return refusal
    return call.path.startsWith('/user/') ? staffRecord : served
  }

const read = { url: '/customer/{merchantId}/one' }
const save = { url: '/customer/{merchantId}/one', method: 'PUT', data: {} }
const logins = (sent: SentCall[]) => sent.filter(({ path }) => path === '/login')

test('three requests rejected at the same time get one new token and succeed', async () => {
  const { request, sent, db } = startCore(onlyNew(() => signedIn))
  // The last sign-in with the form may have been another user's.
  db.setItem('last_login_info', JSON.stringify({ merchantId: 13, shopId: 6, userId: 1 }))
  const replies = await Promise.all([request(read), request(save), request(read)])
  expect(replies.map(({ content }) => content)).toEqual(['served', 'served', 'served'])
  expect(logins(sent)).toHaveLength(1)
  expect(logins(sent)[0]!.body).toMatchObject({
    refreshToken: 'refresh-1',
    mobile: '13800000009',
    merchantId: 12,
    shopId: 5,
    userId: 9,
    clientId: 'app',
  })
  expect(db.getItem('qyr_business_refresh_token')).toBe('refresh-2')
})

test('a request waits while the token is being renewed', async () => {
  let grant = () => {}
  const { request, sent } = startCore(onlyNew(() => new Promise(resolve => (grant = () => resolve(signedIn)))))
  const first = request(read)
  await vi.waitFor(() => expect(logins(sent)).toHaveLength(1))
  const second = request(save)
  grant()
  expect((await Promise.all([first, second])).map(({ content }) => content)).toEqual(['served', 'served'])
  expect(sent.filter(call => tokenOf(call) === 'old')).toHaveLength(1)
})

test('a token from another tab is used without a renewal', async () => {
  const { request, sent, db } = startCore(call => {
    if (tokenOf(call) === 'old') db.setItem('qyr_business_token', 'new')
    return onlyNew(() => signedIn)(call)
  })
  expect(await request(save)).toMatchObject({ content: 'served' })
  expect(logins(sent)).toHaveLength(0)
})

test('a request sent at the moment of a sign-in on another tab doesn’t end the new session', async () => {
  const { request, db, router } = startCore(onlyNew(() => signedIn))
  for (const name of ['token', 'refresh_token', 'mobile']) db.removeItem(`qyr_business_${name}`)
  const saving = request(save)
  db.setItem('qyr_business_token', 'new')
  expect(await saving).toMatchObject({ content: 'served' })
  expect(router.replaceAll).not.toHaveBeenCalled()
})

test('if two tabs need a new token at the same time, the second uses the token of the first', async () => {
  const { request, sent, db } = startCore(onlyNew(() => signedIn))
  const wait = async (_name: string, _options: object, work: () => unknown) => {
    db.setItem('qyr_business_token', 'new')
    return work()
  }
  vi.stubGlobal('navigator', { ...navigator, userAgent: '', locks: { request: wait } })
  expect(await request(save)).toMatchObject({ content: 'served' })
  vi.unstubAllGlobals()
  expect(logins(sent)).toHaveLength(0)
})

test('an expired access token is renewed before the request is sent', async () => {
  const { request, sent, db } = startCore(onlyNew(() => signedIn))
  db.removeItem('qyr_business_token')
  expect(await request(save)).toMatchObject({ content: 'served' })
  expect(sent[0]!.path).toBe('/login')
})

test('a network failure during the renewal doesn’t end the session', async () => {
  let isDown = true
  const { request, db, session, router } = startCore(
    onlyNew(() => {
      if (isDown) throw new TypeError('Failed to fetch')
      return signedIn
    }),
  )
  await expect(Promise.all([request(read), request(save)])).rejects.toMatchObject({ status: '500' })
  expect(db.getItem('qyr_business_refresh_token')).toBe('refresh-1')
  expect(session.isSignedIn()).toBe(true)
  expect(router.replaceAll).not.toHaveBeenCalled()
  isDown = false
  expect(await request(save)).toMatchObject({ content: 'served' })
})

test.each([
  ['the server refuses a new token', onlyNew(() => ({ body: { code: 'FAIL' } })), [], 1],
  ['the server’s answer has no token', onlyNew(() => ({ body: { code: 'SUCCESS', content: null } })), [], 1],
  ['the new token belongs to another user', onlyNew(() => ({ body: { code: 'SUCCESS', content: loginContent({ userId: 10 }) } })), [], 1],
  [
    'the new token is rejected as well',
    onlyNew(() => ({
      body: {
        code: 'SUCCESS',
        content: loginContent({
          jwt: { access_token: 'newer', refresh_token: 'refresh-3', expires_in: 60 },
        }),
      },
    })),
    ['INVALID_TOKEN!'],
    1,
  ],
  ['another device has signed in', onlyNew(() => signedIn, refused('ACCOUNT_LOGIN_DEVICE_UPDATE')), ['ACCOUNT_LOGIN_DEVICE_UPDATE!'], 0],
])('the session ends when %s', async (_, server, said, asked) => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const { request, sent, db, router, metadata, toasts } = startCore(server)
  const [reading, saving] = await Promise.allSettled([
    request({ ...read, not_managerRole: true }),
    request({ ...save, not_managerRole: true }),
  ])
  const failure = { reason: { status: 401, code: 'cancel request' } }
  expect([reading, saving]).toMatchObject([failure, failure])
  expect(logins(sent)).toHaveLength(asked)
  expect(router.replaceAll.mock.calls).toEqual([[{ name: 'login' }]])
  expect([db.getItem('qyr_business_token'), metadata.getMerchantId(), metadata.getMuser()]).toEqual([null, 0, {}])
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  expect(toasts()).toEqual(said)
})

test('a sign-out during the renewal stays in effect', async () => {
  let grant = () => {}
  const { request, sent, db, session } = startCore(onlyNew(() => new Promise(resolve => (grant = () => resolve(signedIn)))))
  const saving = request(save).catch(failure => failure.status)
  await vi.waitFor(() => expect(logins(sent)).toHaveLength(1))
  session.endSession('')
  grant()
  expect(await saving).toBe(401)
  expect(db.getItem('qyr_business_token')).toBeNull()
})

test('a rejected request isn’t repeated as a user who has signed in since', async () => {
  const { request, sent, metadata, db } = startCore(call => {
    db.setItem('qyr_business_token', 'new')
    metadata.setUser({ id: 10, status: 'NORMAL' })
    return onlyNew(() => signedIn)(call)
  })
  await expect(request(save)).rejects.toMatchObject({ code: 'cancel request' })
  expect(sent).toHaveLength(1)
})

test('without a token no request is sent, and the sign-in page opens', async () => {
  const { request, sent, router } = startCore(() => served, { signedIn: false })
  for (const call of [read, save]) await expect(request(call)).rejects.toMatchObject({ code: 'cancel request' })
  expect(router.replaceAll).toHaveBeenCalledTimes(1)
  expect(sent).toHaveLength(0)
  expect(await request({ ...read, noAuth: true })).toMatchObject({ content: 'served' })
})

test('a sign-in rejected with 401 doesn’t end the current session', async () => {
  const { session, db, router, toasts } = startCore(() => refused('PASSWORD_ERROR'))
  const body = { mobile: '13800000009', password: 'x', sn: '', clientId: 'app', deviceType: 'ios' } as const
  await expect(session.loginWithMobile(body)).rejects.toMatchObject({ status: 401, message: 'PASSWORD_ERROR!' })
  expect(toasts()).toEqual([])
  expect([db.getItem('qyr_business_token'), router.replaceAll.mock.calls.length]).toEqual(['old', 0])
})

test('inside WeCom, rejected requests wait for one new sign-in and fail with it', async () => {
  const { request, db, wecom } = startCore(
    onlyNew(() => signedIn),
    { isQYWX: true },
  )
  wecom.loginWithWeComUserId.mockResolvedValueOnce({ code: 'FAIL', message: '登录失败' })
  const settled = await Promise.allSettled([request(read), request(save)])
  expect(settled).toMatchObject([{ reason: { message: '登录失败' } }, { reason: { message: '登录失败' } }])
  wecom.loginWithWeComUserId.mockImplementationOnce(async () => {
    db.setItem('qyr_business_token', 'new')
    return { code: 'SUCCESS', login: true }
  })
  expect(await request(save)).toMatchObject({ content: 'served' })
  expect(wecom.loginWithWeComUserId).toHaveBeenCalledTimes(2)
  expect(wecom.loginWithWeComUserId.mock.lastCall![1]).toEqual({ userId: 9, positionNo: 'FIRST' })
})

test('inside WeCom, the session ends if the user isn’t an employee any more', async () => {
  const { request, metadata, wecom, router } = startCore(
    onlyNew(() => signedIn),
    { isQYWX: true },
  )
  wecom.loginWithWeComUserId.mockResolvedValueOnce({ code: 'FAIL', message: '不存在该用户', isRefused: true })
  await expect(request(save)).rejects.toMatchObject({ status: 401 })
  expect(metadata.getMuser()).toEqual({})
  expect(router.replaceAll).toHaveBeenCalledWith({ name: 'wxerror', params: { message: '不存在该用户' } })
})

test('a failure of the push service doesn’t prevent the renewal', async () => {
  const { request, sent, environment } = startCore(onlyNew(() => signedIn))
  environment.getPushToken = () => Promise.reject(new Error('appMetadata failed'))
  expect(await request(save)).toMatchObject({ content: 'served' })
  expect(logins(sent)).toHaveLength(1)
})

test('an old tab doesn’t use the refresh token of a user who has signed in in another tab', async () => {
  const { request, sent, db } = startCore(onlyNew(() => signedIn))
  const key = 'QYR_CRM_metadata'
  db.setItem(key, { merchantId: 12, user: { id: 10 } })
  db.setItem('qyr_business_refresh_token', 'refresh-other')
  db.removeItem('qyr_business_token')
  window.dispatchEvent(new StorageEvent('storage', { key }))
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => undefined)
  await expect(request(save)).rejects.toMatchObject({ code: 'cancel request' })
  expect([sent.length, reload.mock.calls.length, db.getItem('qyr_business_refresh_token')]).toEqual([0, 1, 'refresh-other'])
  reload.mockRestore()
})
