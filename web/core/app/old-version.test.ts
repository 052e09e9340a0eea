// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { provideStandIns } from '../test-services'
import { loginContent, startCore } from '../test-core'
import { migrateOldVersion } from './old-version'

const record = (val: unknown) => JSON.stringify({ val, timer: 0 })

/**
 * Starts the app with texts that the previous version has stored. The server accepts only the new token, and doesn't respond to requests
 * whose path begins with `unanswered`.
 */
function startWith(stored: Record<string, string>, unanswered?: string) {
  const core = startCore(
    ({ path, headers }) => {
      if (unanswered && path.startsWith(unanswered)) throw new TypeError('Failed to fetch')
      if (path === '/login') return { body: { code: 'SUCCESS', content: loginContent() } }
      if (!headers.Authorization?.endsWith('new')) return { status: 401, body: { code: 'INVALID_TOKEN' } }
      return { body: { code: 'SUCCESS', content: path.startsWith('/user/') ? { status: 'NORMAL', shopId: 5 } : null } }
    },
    { signedIn: false },
  )
  Object.assign(core.theme, { init: vi.fn(), versionMap: 'vlm' })
  const initWebSocket = vi.fn()
  provideStandIns({ ...core, socket: { initWebSocket } })
  for (const [key, text] of Object.entries(stored)) core.db.texts.setItem(key, text)
  return { ...core, initWebSocket }
}

const old = { id: 9, accountId: 900, merchantId: 12, name: '林晓', mobile: '13800000009', shopId: 5, managerRole: 'SHOP', status: 'NORMAL' }
const signedIn = {
  fromOldVersion: 'App__12__0__1700000000000',
  qyr_business_fromOldUserInfo: JSON.stringify(old),
  qyr_business_refresh_token: record('refresh-0'),
  qyr_business_mobile: record('13800000009'),
}

test('the session of the previous version goes on, and its other data is removed', async () => {
  const { db, metadata, sent, session } = startWith({ ...signedIn, oldCache: 'x' })
  expect(await migrateOldVersion()).toBe(true)
  expect(sent.find(({ path }) => path === '/login')!.body).toMatchObject({ refreshToken: 'refresh-0', merchantId: 12, userId: 9 })
  expect(metadata.getMuser()).toMatchObject({ id: 9, status: 'NORMAL' })
  expect(session.lastChoice.read()).toMatchObject({ mobile: '13800000009', userId: 9, shopId: 5 })
  expect([db.texts.getItem('fromOldVersion'), db.texts.getItem('oldCache')]).toEqual([null, null])
  expect(await migrateOldVersion()).toBe(true)
})

test.each(['/user/', '/auth/'])('without a response to %s, the session goes on with its edition and the socket', async unanswered => {
  const { theme, initWebSocket, session } = startWith(signedIn, unanswered)
  theme.versionMap = 'qyr'
  expect(await migrateOldVersion()).toBe(true)
  expect(theme.init).toHaveBeenCalledWith({ themeVersion: 'velumira' })
  await vi.waitFor(() => expect(initWebSocket).toHaveBeenCalledWith(12, 5, 9, expect.anything()))
  expect(session.lastChoice.read()).toMatchObject({ mobile: '13800000009', userId: 9 })
})

test('without a user, the sign-in page opens', async () => {
  const { router } = startWith({ fromOldVersion: 'App__12__0__1' })
  expect(await migrateOldVersion()).toBe(false)
  expect(router.replaceAll).toHaveBeenCalledWith({ name: 'login' })
})
