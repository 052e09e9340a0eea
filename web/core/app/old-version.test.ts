// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { provideStandIns } from '../test-services'
import { loginContent, startCore } from '../test-core'
import { migrateOldVersion } from './old-version'

/** Returns a value in the format in which the app stores it. */
const record = (val: unknown) => JSON.stringify({ val, timer: 0 })

/** Starts the app with texts that the previous version has stored. The server accepts only the new token. */
function startWith(stored: Record<string, string>) {
  const core = startCore(
    ({ path, headers }) => {
      if (path === '/login') return { body: { code: 'SUCCESS', content: loginContent() } }
      if (!headers.Authorization?.endsWith('new')) return { status: 401, body: { code: 'INVALID_TOKEN' } }
      return { body: { code: 'SUCCESS', content: path.startsWith('/user/') ? { status: 'NORMAL', shopId: 5 } : null } }
    },
    { signedIn: false },
  )
  Object.assign(core.theme, { init: vi.fn(), versionMap: 'vlm' })
  provideStandIns({ ...core, socket: { initWebSocket: vi.fn() } })
  for (const [key, text] of Object.entries(stored)) core.db.texts.setItem(key, text)
  return core
}

test('the session of the previous version goes on, and its other data is removed', async () => {
  const old = { id: 9, accountId: 900, name: '林晓', mobile: '13800000009', shopId: 5, managerRole: 'SHOP', status: 'NORMAL' }
  const { db, metadata, sent, session } = startWith({
    fromOldVersion: 'App__12__0__1700000000000',
    qyr_business_fromOldUserInfo: JSON.stringify(old),
    qyr_business_refresh_token: record('refresh-0'),
    qyr_business_mobile: record('13800000009'),
    oldCache: 'x',
  })
  expect(await migrateOldVersion()).toBe(true)
  expect(sent.find(({ path }) => path === '/login')!.body).toMatchObject({ refreshToken: 'refresh-0', merchantId: 12, userId: 9 })
  expect(metadata.getMuser()).toMatchObject({ id: 9, status: 'NORMAL' })
  expect(session.lastChoice.read()).toMatchObject({ mobile: '13800000009', userId: 9, shopId: 5 })
  expect([db.texts.getItem('fromOldVersion'), db.texts.getItem('oldCache')]).toEqual([null, null])
  expect(await migrateOldVersion()).toBe(true)
})

test('without a user, the sign-in page opens', async () => {
  const { router } = startWith({ fromOldVersion: 'App__12__0__1' })
  expect(await migrateOldVersion()).toBe(false)
  expect(router.replaceAll).toHaveBeenCalledWith({ name: 'login' })
})
