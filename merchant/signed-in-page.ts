/*
 * Builds an HTML page whose inline script signs an account in without the sign-in form. A session
 * is opened for the account's first post, its content is reshaped into the records that the app
 * keeps in `localStorage`, and each record gets its own lifetime. The account therefore needs at
 * least one post.
 */
import type { ManagerRole } from '@/core/wire'
import { listPosts, type Account } from './accounts'
import { rolesOf } from './roles'
import { anyBrowser, type Sessions } from './sessions'

/**
 * In seconds, like the lifetimes in `records`: 2,592,000.
 */
const month = 30 * 24 * 3600

/** A page that stores what a sign-in would have stored and goes on to the app; for those who change the code. */
export function signedInPage(account: Account, sessions: Sessions) {
  const { mobile, posts: [post] } = account
  const content = sessions.open({ account, ...post, device: anyBrowser })
  const { jwt, authority, ...user } = content
  const role = rolesOf(post.staff)[0]
  const [merchant] = listPosts(account)
  const { userLevels, ...place } = merchant.users![0]
  const { merchantId, merchantName } = merchant
  // Without levels there is still one entry, just without the level fields; two levels give two
  // entries for the same shop.
  const levels = userLevels?.length ? userLevels : [undefined]
  const entries = levels.map(level => ({
    ...place,
    userLevels,
    merchantId,
    merchantName,
    mobile,
    ...(level && { levelName: level.name, levelNo: level.no, departmentNo: level.departmentNo, positionNo: level.positionNo }),
  }))
  const now = Date.now()
  const longLived = 100 * jwt.expires_in

  const records: [key: string, value: unknown, seconds: number][] = [
    ['qyr_business_token', jwt.access_token, jwt.expires_in],
    ['qyr_business_refresh_token', jwt.refresh_token, longLived],
    ['qyr_business_mobile', mobile, longLived],
    ['QYR_BUSINESS_mobile', mobile, month],
    ['qyr_business_userPickerList', JSON.stringify({ val: entries, timer: now, mobile }), month],
    ['last_login_info', JSON.stringify({ ...entries[0], timer: now }), month],
    ['QYR_CRM_metadata', {
      metadata: {},
      lastMetaTs: {},
      nowMetaTs: {},
      merchantId,
      user: { ...user, accountId: user.id, id: user.userId, name: user.userName, no: user.userNo, managerRole: role satisfies ManagerRole },
      shopAssigned: user.shopAssigned,
      authorityConfig: authority,
      wxworkInfo: {},
      wechatInfo: {},
      merchantIdConfig: {},
    }, month],
  ]
  // The outer `timer` is the time of expiry in milliseconds, so a month adds 2,592,000,000 to
  // `now`, whereas the `timer` inside some values is the time of creation. Values that are already
  // JSON text are encoded a second time here.
  const stored = records.map(([key, val, seconds]) => [key, JSON.stringify({ val, timer: now + seconds * 1000 })])
  // "<" could end the script early.
  const json = JSON.stringify(stored).replaceAll('<', '\\u003c')
  // Clearing comes first, so that nothing of a previous user remains beside the new records.
  // `location.replace` keeps this page out of the history, so going back doesn't run it again.
  return `<!doctype html><script>
    localStorage.clear()
    for (const [key, record] of ${json}) localStorage.setItem(key, record)
    location.replace('/')
  </script>`
}
