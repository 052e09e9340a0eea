import type { LoginContent, UserPickerEntry } from '@/core/records/sign-in'
import type { SignedInUser } from '@/core/records/staff'
import { firstOf } from '../salon/table'
import { listPosts, type Account } from '../sign-in/accounts'
import { rolesOf } from '../sign-in/roles'
import { anyBrowser, type Sessions } from '../sign-in/sessions'

const month = 30 * 24 * 3600

function listRoles(account: Account): UserPickerEntry[] {
  const { users = [], ...merchant } = firstOf(listPosts(account))
  return users.flatMap(user => {
    const entry = { ...user, ...merchant, mobile: account.mobile }
    if (!user.userLevels?.length) return entry
    return user.userLevels.map(({ name, no, departmentNo, positionNo }) => ({
      ...entry,
      levelName: name,
      levelNo: no,
      departmentNo,
      positionNo,
    }))
  })
}

/** Returns what the app stores right after the sign-in: the user and the permissions, but no tokens and no configuration yet. */
function createSnapshot({ jwt: _jwt, authority, ...content }: LoginContent, role: SignedInUser['managerRole']) {
  const { id: accountId, userId: id, userName: name, userNo: no, merchantId, shopAssigned } = content
  return {
    metadata: {},
    lastMetaTs: {},
    nowMetaTs: {},
    merchantId,
    user: { ...content, accountId, id, name, no, managerRole: role },
    shopAssigned,
    authorityConfig: authority,
    wxworkInfo: {},
  }
}

/**
 * Signs a user in and returns a page that stores in the browser what the app stores after a sign-in. The page then opens the app, or
 * the address in the query parameter `to`.
 */
export function renderSignedInPage(account: Account, sessions: Sessions, client: string) {
  const {
    mobile,
    posts: [post],
  } = account
  const content = sessions.open({ account, ...post, device: anyBrowser, clients: new Set([client]) })
  const { access_token, refresh_token, expires_in } = content.jwt
  const roles = listRoles(account)
  const now = Date.now()

  const records: [key: string, value: unknown, lifetime: number][] = [
    ['qyr_business_token', access_token, expires_in],
    ['qyr_business_refresh_token', refresh_token, 100 * expires_in],
    ['qyr_business_mobile', mobile, 100 * expires_in],
    ['QYR_BUSINESS_mobile', mobile, month],
    ['qyr_business_userPickerList', JSON.stringify({ val: roles, timer: now, mobile }), month],
    ['last_login_info', JSON.stringify({ ...roles[0], timer: now }), month],
    ['QYR_CRM_metadata', createSnapshot(content, rolesOf(post.staff)[0]), month],
  ]
  const stored = records.map(([key, val, lifetime]) => [key, JSON.stringify({ val, timer: now + lifetime * 1000 })])
  // Escapes "<", because the text "</script>" in the data would end the script.
  const json = JSON.stringify(stored).replaceAll('<', '\\u003c')
  return `<!doctype html><meta charset="utf-8"><script>
    localStorage.clear()
    for (const [key, record] of ${json}) localStorage.setItem(key, record)
    const next = new URL(location)
    next.pathname = next.searchParams.get('to') ?? '/'
    next.search = ''
    location.replace(next)
  </script>`
}
