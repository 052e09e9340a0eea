import { setCookie } from '../cookies'
import type { LoginContent, UserPickerEntry } from '../records/sign-in'
import type { RequestOptions } from '../request/client'
import { isSuccessfulLogin } from '../session/role'
import type { Reply } from '../wire'
import { chooseWecomRole, toPickerEntry, type WecomRole } from './choose-role'
import type { WecomLoginOptions, WecomLoginResult, WecomNeeds } from './context'

/** Calls that determine the user: they are sent without a token, and if they are refused, no other sign-in starts. */
export const beforeSignIn = {
  not_auth: true,
  not_token: true,
  not_managerRole: true,
  qywx_not_intercept: true,
} satisfies Partial<RequestOptions>

const failure = (message: string, reply?: Reply): WecomLoginResult => ({
  code: reply && reply.code !== 'SUCCESS' ? reply.code : 'FAIL',
  content: reply?.content,
  message,
  login: false,
  isRefused: !!reply,
})

/** The sign-in by WeCom identity: determines the WeCom user and their staff roles, and signs in as one of them. */
export function createSignIn({ db, metadata, request, session }: WecomNeeds) {
  /** The WeCom user of this start, and their roles. */
  let current = ''
  let entries: UserPickerEntry[] = []
  let repeated = false

  const ask = <Content>(options: RequestOptions) =>
    request<Content>({ ...options, ...beforeSignIn }).catch(() => undefined)

  /** Stores the roles that the user can change to. */
  function storeRoles() {
    const list = { val: entries, timer: Date.now(), weComUserId: current }
    db.setItem('qyr_business_userPickerList', JSON.stringify(list))
  }

  /** Stores the user for the next start. */
  function remember() {
    metadata.setWxworkInfo(current, 'weComUserId')
    setCookie('wecomUserId', current, '7d')
    storeRoles()
  }

  const askRoles = (wecomUserId: string) =>
    ask<WecomRole[] | null>({ url: 'wecom/{merchantId}/we_com_user_mapping', params: { wecomUserId, optType: '' } })

  /** Loads the roles that the user can change to, without signing in. */
  async function loadRoles(wecomUserId: string) {
    const reply = await askRoles(wecomUserId)
    if (reply?.code !== 'SUCCESS' || !reply.content?.length) return
    current = wecomUserId
    entries = reply.content.map(toPickerEntry)
    storeRoles()
  }

  /** Signs in the user whom WeCom's authorisation page has sent back with a code. */
  async function loginWithWeComCode(code: string): Promise<WecomLoginResult> {
    const reply = await ask<{ userid?: string } | null>({ url: 'wecom/{merchantId}/auth_user_info', params: { code } })
    if (!reply) return failure('获取员工信息错误')
    const wecomUserId = reply.code === 'SUCCESS' && reply.content?.userid
    return wecomUserId ? loginWithWeComUserId(wecomUserId) : failure('获取员工信息失败', reply)
  }

  /** Signs in a WeCom user as one of their staff roles, and stores the list of them. */
  async function loginWithWeComUserId(wecomUserId: string, options: WecomLoginOptions = {}): Promise<WecomLoginResult> {
    const { userId, positionNo } = options
    const reply = await askRoles(wecomUserId)
    if (!reply) return failure('获取授权信息错误，请稍后重试')
    const roles = reply.code === 'SUCCESS' && reply.content
    if (!roles || !roles.length) return failure('未获取到授权信息，请联系管理员', reply)

    current = wecomUserId
    entries = roles.map(toPickerEntry)
    const own = entries.filter(entry => entry.userId === userId)
    const role = userId
      ? (own.find(entry => entry.positionNo === positionNo) ?? own.at(-1))
      : chooseWecomRole(roles, session.lastChoice.read())
    return role ? loginWithWeComRole(role, options) : failure('登录失败，不存在该用户', reply)
  }

  async function loginWithWeComRole(role: UserPickerEntry, options: WecomLoginOptions): Promise<WecomLoginResult> {
    const data = { userId: role.userId, wecomUserId: current, clientId: 'wecom' }
    const reply = await ask<LoginContent | null>({ url: '/auth/{merchantId}/wecom_login', method: 'POST', data })
    if (!reply) return failure('登录失败，获取员工信息错误')
    if (isSuccessfulLogin(reply)) {
      session.startSession(reply.content, { position: role.positionNo })
      session.lastChoice.remember(role)
      remember()
      repeated = false
      return { code: reply.code, content: reply.content, message: '', login: true }
    }
    if (reply.code !== 'ACCOUNT_NOT_FOUND') return failure('登录失败，获取员工信息失败', reply)
    if (repeated) return failure('登录失败，不存在该用户', reply)
    // The roles may have changed since the list was loaded.
    repeated = true
    return loginWithWeComUserId(current, options)
  }

  return { loginWithWeComCode, loginWithWeComUserId, loadRoles }
}
