// @vitest-environment node
import { expect, test } from 'vitest'
import type { AccountMerchant, LoginContent } from '@/core/records/sign-in'
import { lanxin, lockedOut, noPassword, yuerong } from '../demo/people'
import { take } from '../salon/table'
import { sendCode, spendCode } from './sms-codes'
import { beautician, headOffice, ofTwoMerchants, openTestServer, owner } from '../test-server'

const { app, backend, send, signIn } = await openTestServer()
const login = (body: object) => send<LoginContent>('POST /login', { body: { sn: 'wecom', ...body } })

test('the roles that each user can choose', async () => {
  expect(await signIn(headOffice)).not.toHaveProperty('shopId')
  expect(await signIn(owner)).toMatchObject({ shopId: expect.any(Number), levels: [] })
  expect(await signIn(beautician)).toMatchObject({ levels: [{ positionNo: 'SECOND' }] })
})

test.each([
  ['GET /account/13900000000', 'ACCOUNT_NOT_FOUND'],
  [`GET /account/${noPassword}`, 'ACCOUNT_PASSWORD_EMPTY'],
  [`GET /account/${beautician.mobile}`, 'SUCCESS'],
])('%s answers %s', async (endpoint, code) => {
  expect(await send(endpoint)).toMatchObject({ status: 200, code })
})

test('a user with several employers chooses one, and a refresh keeps or changes it', async () => {
  const { mobile, password } = ofTwoMerchants
  const open = await send<AccountMerchant[]>('POST /login', { body: { mobile, password } })
  expect(open.code).toBe('ACCOUNT_NEED_CHOOSE_MERCHANT')
  const roles = open.content.map(each => [each.merchantId, each.users![0]!.userLevels!.length])
  expect(roles).toEqual([
    [lanxin, 2],
    [yuerong, 0],
  ])

  const [first, second] = take(
    open.content.map(each => ({ merchantId: each.merchantId, userId: each.users![0]!.userId })),
    2,
  )
  const { jwt, levels } = await signIn(ofTwoMerchants, first)
  expect(levels).toHaveLength(2)
  const kept = await login({ mobile, refreshToken: jwt.refresh_token })
  expect(kept.content).toMatchObject(first)
  const moved = await login({ mobile, refreshToken: kept.content.jwt.refresh_token, ...second })
  expect(moved.content).toMatchObject(second)
  expect((await login({ mobile, password, ...first, userId: 1 })).code).toBe('ACCOUNT_NEED_CHOOSE_MERCHANT')
})

test('five wrong passwords lock the account, and the right one resets the count', async () => {
  const { mobile, password } = owner
  const codes: string[] = []
  for (const typed of ['1', '2', '3', '4', password, '1', '2', '3', '4', '5', password]) {
    codes.push((await login({ mobile, password: typed })).code)
  }
  const wrong = Array(4).fill('ACCOUNT_PASSWORD_ERROR')
  expect(codes).toEqual([...wrong, 'SUCCESS', ...wrong, 'ACCOUNT_LOCKED_COUNTING', 'ACCOUNT_LOCKED_COUNTING'])
  const locked = await login({ mobile: lockedOut, password: 'x' })
  expect(locked.content).toEqual({ unlockLeftSecond: expect.any(Number) })
})

test('an expired token is refused and can be refreshed, but not with a forged refresh token', async () => {
  const { token, jwt } = await signIn(beautician)
  const ping = (by?: string) => send(`GET /user/${lanxin}/ping`, { token: by })
  expect(await ping(token)).toMatchObject({ status: 200, code: 'SUCCESS' })
  backend.sessions.expire(backend.accounts.find(beautician.mobile), 'access')
  expect(await ping(token)).toMatchObject({ status: 401, code: 'INVALID_TOKEN' })
  expect(await ping()).toMatchObject({ status: 401, code: 'UNAUTHORIZED' })

  const fresh = await login({ refreshToken: jwt.refresh_token })
  expect(await ping(fresh.content.jwt.access_token)).toMatchObject({ code: 'SUCCESS' })
  expect(await login({ refreshToken: 'made up' })).toMatchObject({ status: 200, code: 'INVALID_TOKEN', content: null })
})

test('tokens remain valid until the next refresh token is used; if they come back after that, the session ends', async () => {
  const [{ staff }, ...others] = backend.accounts.find(ofTwoMerchants.mobile).posts
  const elsewhere = others.find(({ salon }) => salon.id === yuerong)!.staff
  const { token, jwt } = await signIn(ofTwoMerchants, { userId: staff.id })
  const ping = async (by: string) => (await send(`GET /user/${lanxin}/ping`, { token: by })).code
  const renew = (userId = staff.id, refreshToken = jwt.refresh_token) => login({ refreshToken, userId })

  // The old token remains valid if the response to a change of merchant is lost, and if a change is refused.
  expect((await renew(elsewhere.id)).content.userId).toBe(elsewhere.id)
  expect((await renew(1)).code).toBe('ACCOUNT_NEED_CHOOSE_MERCHANT')
  expect(await ping(token)).toBe('SUCCESS')

  const tabs = (await Promise.all([renew(), renew()])).map(({ content }) => content.jwt)
  for (const tab of tabs) expect(await ping(tab.access_token)).toBe('SUCCESS')

  const { jwt: next } = (await renew(staff.id, tabs[0]!.refresh_token)).content
  for (const old of [token, tabs[1]!.access_token]) expect(await ping(old)).toBe('INVALID_TOKEN')
  expect(await ping(next.access_token)).toBe('SUCCESS')
  expect((await renew()).code).toBe('INVALID_TOKEN')
  expect(await ping(next.access_token)).toBe('INVALID_TOKEN')
})

test('a second phone ends the session on the first, a browser does not', async () => {
  const first = await signIn(headOffice, { sn: 'phone 1' })
  const browser = await signIn(headOffice)
  const ping = (token: string) => send(`GET /user/${lanxin}/ping`, { token })
  expect((await ping(first.token)).code).toBe('SUCCESS')
  await signIn(headOffice, { sn: 'phone 2' })
  expect(await ping(first.token)).toMatchObject({ status: 401, code: 'ACCOUNT_LOGIN_DEVICE_UPDATE' })
  expect((await ping(browser.token)).code).toBe('SUCCESS')
})

test('a refresh changes the phone’s push token', async () => {
  const { jwt } = await signIn(headOffice, { sn: 'old token' })
  await login({ refreshToken: jwt.refresh_token, sn: 'new token' })
  expect([...backend.sessions.pushTokensOf(backend.accounts.find(headOffice.mobile))]).toEqual(['new token'])
})

test('a refresh token signs the user in on another device and remains valid', async () => {
  const { jwt, userId } = await signIn(headOffice)
  const uuid = backend.codes.addDevice()
  expect((await login({ uuid, userId, refreshToken: 'made up' })).code).toBe('INVALID_TOKEN')
  expect((await login({ uuid, userId, refreshToken: jwt.refresh_token })).code).toBe('SUCCESS')
  expect(backend.codes.userOf(uuid)?.mobile).toBe(headOffice.mobile)
  expect((await login({ refreshToken: jwt.refresh_token })).code).toBe('SUCCESS')
})

test('signing out invalidates all tokens of the session', async () => {
  const { token, jwt, userId } = await signIn(beautician)
  const { content } = await login({ refreshToken: jwt.refresh_token })
  const signOut = { token: content.jwt.access_token, body: { userId, mpOpenid: '' } }
  await send(`PATCH /auth/${lanxin}/account/${userId}`, signOut)
  expect(await send(`GET /user/${lanxin}/ping`, { token })).toMatchObject({ status: 401, code: 'INVALID_TOKEN' })
  expect((await login({ refreshToken: content.jwt.refresh_token })).code).toBe('INVALID_TOKEN')
})

test('a password can be set once with the code of the text message', async () => {
  const askForCode = (proof: string) => send(`GET /account/sms_code?codeKey=${noPassword}&captchaVerification=${proof}`)
  /** Solves a captcha, with the piece beside its place by a share of the slider's length. */
  const solve = async (aside: number) => {
    const { token } = (await send<{ token: string }>('POST /auth/captcha/get')).content
    const place = backend.captchas.solve(token)! + aside
    return send<{ captchaVerification: string }>('POST /auth/captcha/check', { body: { token, place } })
  }
  expect((await solve(0.1)).code).toBe('CAPTCHA_FAIL')
  expect((await askForCode('made up')).code).toBe('CAPTCHA_EXPIRED')
  const { captchaVerification: proof } = (await solve(0.01)).content
  expect(await askForCode(proof)).toMatchObject({ code: 'SUCCESS', success: true })
  expect((await askForCode(proof)).code).toBe('CAPTCHA_EXPIRED')

  const { digits: smsCode } = backend.accounts.find(noPassword).smsCode!
  const reset = (password: string, code = smsCode) =>
    send(`PATCH /account/${noPassword}`, { body: { password, passwordConfirm: password, smsCode: code } })

  expect((await reset('abc123', '0')).code).toBe('SMS_CODE_ERROR')
  expect((await reset('12345678')).code).toBe('INVALID_PARAMS')
  expect((await reset('abc123')).code).toBe('SUCCESS')
  expect((await reset('abc456')).code).toBe('SMS_CODE_ERROR')
  expect((await login({ mobile: noPassword, password: 'abc123' })).code).toBe('SUCCESS')
})

test('an employee who has left can neither sign in nor use an earlier session, but keeps other employments', async () => {
  const [first, second] = take((await send<AccountMerchant[]>(`GET /account/${ofTwoMerchants.mobile}`)).content, 2)
  const { token, jwt, userId } = await signIn(ofTwoMerchants, { merchantId: first.merchantId, userId: first.users![0]!.userId })
  const staff = backend.salons.get(lanxin)!.staff.get(userId)!
  staff.status = 'DISABLED'
  expect(await send(`GET /user/${lanxin}/ping`, { token })).toMatchObject({ status: 401, code: 'INVALID_TOKEN' })
  expect((await login({ refreshToken: jwt.refresh_token })).code).toBe('INVALID_TOKEN')
  const offered = (await send<AccountMerchant[]>(`GET /account/${ofTwoMerchants.mobile}`)).content
  expect(offered.flatMap(({ users }) => users!.map(each => each.userId))).not.toContain(userId)
  expect(offered.at(-1)).toEqual(second)
  staff.status = 'NORMAL'

  const only = backend.accounts.find(beautician.mobile).posts[0].staff
  only.status = 'DISABLED'
  const { mobile, password } = beautician
  expect((await login({ mobile, password })).code).toBe('ACCOUNT_NOT_FOUND')
  only.status = 'NORMAL'
})

test('codes that were typed without a text message do not count, and the message says when the limit is reached', async () => {
  const { accounts } = backend
  const account = accounts.find(owner.mobile)
  const reset = (smsCode: string) =>
    send(`PATCH /account/${owner.mobile}`, { body: { password: 'abc123', passwordConfirm: 'abc123', smsCode } })
  for (let tries = 0; tries < 12; tries++) await reset('0')
  sendCode(account)
  for (let tries = 0; tries < 10; tries++) expect((await reset('0')).code).toBe('SMS_CODE_ERROR')
  expect((await reset(account.smsCode!.digits)).code).toBe('SMS_CODE_LIMIT')
})

test('new codes give no further tries, and an account gets only some of them in a day', () => {
  const { accounts } = backend
  const account = accounts.find(beautician.mobile)
  const isRight = (code: string) => {
    try {
      spendCode(account, code)
      return true
    } catch {
      return false
    }
  }
  for (let sent = 0; sent < 5; sent++) {
    sendCode(account)
    for (const wrong of ['0', '1']) expect(isRight(wrong)).toBe(false)
  }
  expect(isRight(account.smsCode!.digits)).toBe(false)
  expect(() => sendCode(account)).toThrow('明天再试')

  const other = accounts.find(headOffice.mobile)
  for (let sent = 0; sent < 10; sent++) sendCode(other)
  expect(() => sendCode(other)).toThrow('明天再试')
})

test('WeCom signs in the authorised user, and only in their own roles', async () => {
  const code = backend.wecom.grantCode(backend.accounts.find(ofTwoMerchants.mobile))
  const {
    content: { userid },
  } = await send<{ userid: string }>(`GET /wecom/${lanxin}/auth_user_info?code=${code}`)
  expect((await send(`GET /wecom/${lanxin}/auth_user_info?code=${code}`)).code).toBe('FAIL')

  const mapping = `/wecom/${lanxin}/we_com_user_mapping?wecomUserId=${userid}`
  const { content: roles } = await send<{ user: { id: number }; positionNo: string }[]>(`GET ${mapping}`)
  expect(roles.map(role => role.positionNo)).toEqual(['FIRST', 'SECOND', undefined])
  const enter = (userId: number) => send(`POST /auth/${lanxin}/wecom_login`, { body: { userId, wecomUserId: userid, clientId: 'wecom' } })
  expect((await enter(roles[0]!.user.id)).code).toBe('SUCCESS')
  expect((await enter((await signIn(headOffice)).userId)).code).toBe('ACCOUNT_NOT_FOUND')

  // Another device knows the user's id in WeCom, but has no authorisation code.
  const elsewhere = { host: '127.0.0.1', 'user-agent': 'another browser' }
  expect((await app.inject({ url: `/api${mapping}`, headers: elsewhere })).json()).toMatchObject({ code: 'FAIL' })
  const payload = { userId: roles[0]!.user.id, wecomUserId: userid, clientId: 'wecom' }
  const claimed = await app.inject({ method: 'POST', url: `/api/auth/${lanxin}/wecom_login`, headers: elsewhere, payload })
  expect(claimed.json()).toMatchObject({ code: 'FAIL' })
})

test('only pages of this machine can send requests', async () => {
  const ask = (headers: Record<string, string>) => app.inject({ url: `/test/api/account/${noPassword}/`, headers })
  const near = await ask({ host: '127.0.0.1:8080', origin: 'http://localhost:5173' })
  expect(near.headers).toMatchObject({
    'access-control-allow-origin': 'http://localhost:5173',
    'access-control-expose-headers': 'date',
    date: expect.any(String),
  })
  expect((await ask({ host: '127.0.0.1:8080', origin: 'https://example.com' })).statusCode).toBe(403)
  expect((await ask({ host: 'example.com' })).statusCode).toBe(403)
})
