// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { getCookie, setCookie } from '../cookies'
import type { ManagerRole, UserLevel } from '../records/staff'
import { loginContent, startCore } from '../test-core'
import { determineRole } from './role'

const levels = (...positions: string[]) =>
  positions.map(positionNo => ({ positionNo, no: `L${positionNo}`, name: positionNo, departmentNo: 'D' })) as UserLevel[]

test.each<[object, ManagerRole | undefined, ManagerRole]>([
  [{}, undefined, 'MERCHANT'],
  [{ shopId: 5, levels: null }, undefined, 'SHOP'],
  [{ shopId: 5, levels: levels('SECOND') }, 'FIRST', 'SECOND'],
  [{ shopId: 5, levels: levels('SECOND', 'FIRST') }, undefined, 'FIRST'],
  [{ shopId: 5, levels: levels('SECOND', 'FIRST') }, 'SECOND', 'SECOND'],
])('%o with the choice %s has the role %s', (user, chosen, role) => expect(determineRole(user, chosen)).toBe(role))

const credentials = { mobile: '13800000009', password: 'x', sn: '', clientId: 'app', deviceType: 'ios' } as const

test('a sign-in stores the user, the merchant and the tokens at once', async () => {
  const content = loginContent({ merchantId: 13, authority: { GK101: true }, shopAssigned: [5] })
  const { session, metadata, db } = startCore(() => ({ body: { code: 'SUCCESS', content } }), { signedIn: false })
  await session.loginWithMobile(credentials)
  expect(metadata.getMuser()).toMatchObject({ id: 9, accountId: 900, name: '林晓', no: 'A9', managerRole: 'FIRST' })
  expect(JSON.stringify(metadata.getMuser())).not.toContain('refresh-2')
  expect(db.getItem('QYR_CRM_metadata')).toMatchObject({ merchantId: 13, user: { id: 9 }, shopAssigned: [5] })
  expect([session.token(), session.isSignedIn(), metadata.getPermissions().GK101]).toEqual(['new', true, true])
})

test.each([
  [{ code: 'SUCCESS', content: null }, 'FAIL'],
  [{ code: 'ACCOUNT_NEED_CHOOSE_MERCHANT', content: [] }, 'ACCOUNT_NEED_CHOOSE_MERCHANT'],
])('%o starts no session', async (body, code) => {
  const { session } = startCore(() => ({ body }), { signedIn: false })
  expect(await session.loginWithMobile(credentials)).toMatchObject({ code })
  expect(session.isSignedIn()).toBe(false)
})

/** Signs a user in by mobile number, and adds data everywhere that user data is stored. */
function startWithUserData(serve: Parameters<typeof startCore>[0]) {
  const core = startCore(serve)
  core.db.texts.setItem('vexlo_uuid', 'visitor')
  core.db.setItem('qyr_business_userPickerList', '{"val":[{"userId":9}]}')
  core.db.setItem('LASTADDLOG_9', 'BODY')
  core.metadata.setConfig({ GK101: true })
  core.session.lastChoice.remember({ mobile: '13800000009', merchantId: 12, userId: 9 })
  setCookie('wecomUserId', 'w9', '7d')
  return core
}

test.each<[string, (core: ReturnType<typeof startCore>) => unknown, object]>([
  [
    'the page around the app signs in another user',
    ({ session }) => session.startFramedSession(10, 'framed', {}),
    { id: 10, token: 'framed', refresh: null, mobile: null },
  ],
  [
    'another user signs in through WeCom',
    ({ session }) => session.startSession(loginContent({ userId: 10 })),
    { id: 10, token: 'new', refresh: null, mobile: null },
  ],
  [
    'another user signs in by mobile number',
    ({ session }) => session.loginWithMobile({ ...credentials, mobile: '138' }),
    { id: 10, token: 'new', refresh: 'refresh-2', mobile: '138' },
  ],
  [
    'the user changes to another employee of the account',
    ({ session }) => session.switchUser({ userId: 10, userName: '林晓' }),
    { id: 10, token: 'new', refresh: 'refresh-2', mobile: '13800000009' },
  ],
  [
    'the start address names another merchant',
    ({ session }) => session.openMerchant(13),
    { id: undefined, token: null, refresh: null, mobile: null },
  ],
  ['the user signs out', ({ session }) => session.endSession(''), { id: undefined, token: null, refresh: null, mobile: null }],
])('no data of the previous user is left when %s', async (_, change, found) => {
  const core = startWithUserData(() => ({ body: { code: 'SUCCESS', content: loginContent({ userId: 10 }) } }))
  const { db, metadata, session } = core
  await change(core)
  expect({
    id: metadata.getMuser().id,
    token: db.getItem('qyr_business_token'),
    refresh: db.getItem('qyr_business_refresh_token'),
    mobile: db.getItem('qyr_business_mobile'),
  }).toEqual(found)
  expect([db.getItem('qyr_business_userPickerList'), db.getItem('LASTADDLOG_9'), getCookie('wecomUserId')]).toEqual([null, null, undefined])
  expect(metadata.getPermissions().GK101).toBeUndefined()
  // Data of the phone stays, and the last choice for the next sign-in.
  expect([db.texts.getItem('vexlo_uuid'), session.lastChoice.read().userId]).toEqual(['visitor', 9])
})

test('the same user, signed in again by the page around the app, keeps role and data', () => {
  const { session, metadata, db } = startWithUserData(() => ({}))
  metadata.setUser({ ...metadata.getMuser(), managerRole: 'SECOND' })
  session.startFramedSession(9, 'framed', {})
  expect([metadata.getMuser().managerRole, db.getItem('LASTADDLOG_9')]).toEqual(['SECOND', 'BODY'])
})

test('a changed list of roles doesn’t change the signed-in user', async () => {
  const users = [
    { userId: 7, userName: '林晓', shopId: 6, userLevels: levels('FIRST', 'SECOND') },
    { userId: 8, userName: '林晓' },
  ]
  const content = [
    { merchantId: 11, merchantName: '别处', users: [] },
    { merchantId: 12, merchantName: '木兰', users },
  ]
  const { session, db, metadata } = startWithUserData(() => ({ body: { code: 'ACCOUNT_NEED_CHOOSE_MERCHANT', content } }))
  await session.loadAccountUsers({ accountId: 900, mobile: '138' })
  expect(JSON.parse(db.getItem('qyr_business_userPickerList') as string).val).toHaveLength(3)
  expect(session.lastChoice.read()).toMatchObject({ mobile: '13800000009', userId: 9 })
  expect(metadata.getMuser().id).toBe(9)
})

test.each([
  ['as text', JSON.stringify({ mobile: '138' })],
  ['as a record', { mobile: '138' }],
])('reads the last choice stored %s', (_, stored) => {
  const { session, db } = startCore(() => ({}))
  db.setItem('last_login_info', stored)
  expect(session.lastChoice.read()).toEqual({ mobile: '138' })
})
