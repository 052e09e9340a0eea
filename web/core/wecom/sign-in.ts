import { setCookie } from '../cookies'
import type { LoginContent, UserPickerEntry } from '../records/sign-in'
import type { RequestOptions } from '../request/client'
import { isSuccessfulLogin } from '../session/role'
import { storeRoles } from '../session/stored-roles'
import type { Reply } from '../wire'
import { chooseWecomRole, toPickerEntry, type WecomRole } from './choose-role'
import type { WecomLoginOptions, WecomLoginResult, WecomNeeds } from './context'

/** Options for requests that are part of the sign-in: they have no token, and a refusal doesn't start another sign-in. */
export const signInRequestFlags = {
  not_auth: true,
  not_token: true,
  not_managerRole: true,
  qywx_not_intercept: true,
} satisfies Partial<RequestOptions>

/** Returns the result of a failed sign-in. `reply` is the server's refusal, if there was a response. */
const createFailure = (message: string, reply?: Reply): WecomLoginResult => ({
  code: reply && reply.code !== 'SUCCESS' ? reply.code : 'FAIL',
  content: reply?.content,
  message,
  login: false,
  isRefused: !!reply,
})

export function createSignIn({ db, metadata, request, session }: WecomNeeds) {
  /** Id of the WeCom user. `entries` are the user's roles. */
  let current = ''
  let entries: UserPickerEntry[] = []
  let hasRetried = false

  const sendRequest = <Content>(options: RequestOptions) => request<Content>({ ...options, ...signInRequestFlags }).catch(() => undefined)

  function storeUser() {
    metadata.setWxworkInfo(current, 'weComUserId')
    setCookie('wecomUserId', current, '7d')
    storeRoles(db, entries, { weComUserId: current })
  }

  async function requestRoles(wecomUserId: string) {
    const params = { wecomUserId, optType: '' }
    const reply = await sendRequest<WecomRole[] | null>({ url: 'wecom/{merchantId}/we_com_user_mapping', params })
    return reply && { ...reply, content: reply.content?.filter(({ user }: Partial<WecomRole>) => user?.id) }
  }

  async function loadRoles(wecomUserId: string) {
    const reply = await requestRoles(wecomUserId)
    if (reply?.code !== 'SUCCESS' || !reply.content?.length) return
    current = wecomUserId
    entries = reply.content.map(toPickerEntry)
    storeRoles(db, entries, { weComUserId: current })
  }

  /** Signs in a user with the code that WeCom's authorisation page has added to the address. */
  async function loginWithWeComCode(code: string): Promise<WecomLoginResult> {
    const reply = await sendRequest<{ userid?: string } | null>({ url: 'wecom/{merchantId}/auth_user_info', params: { code } })
    if (!reply) return createFailure('获取员工信息错误')
    const wecomUserId = reply.code === 'SUCCESS' && reply.content?.userid
    return wecomUserId ? loginWithWeComUserId(wecomUserId) : createFailure('获取员工信息失败', reply)
  }

  /**
   * Signs in a WeCom user as the employee `userId` in the position `positionNo`, or in another position if the employee no longer has this
   * one.
   */
  async function loginWithWeComUserId(wecomUserId: string, options: WecomLoginOptions = {}): Promise<WecomLoginResult> {
    const { userId, positionNo } = options
    const reply = await requestRoles(wecomUserId)
    if (!reply) return createFailure('获取授权信息失败，请稍后重试')
    const roles = reply.code === 'SUCCESS' && reply.content
    if (!roles || !roles.length) return createFailure('未获取到授权信息，请联系管理员', reply)

    current = wecomUserId
    entries = roles.map(toPickerEntry)
    const own = entries.filter(entry => entry.userId === userId)
    const role = userId
      ? (own.find(entry => entry.positionNo === positionNo) ?? own.at(-1))
      : chooseWecomRole(roles, session.lastChoice.read())
    return role ? loginWithWeComRole(role, options) : createFailure('登录失败，不存在该用户', reply)
  }

  async function loginWithWeComRole(role: UserPickerEntry, options: WecomLoginOptions): Promise<WecomLoginResult> {
    const data = { userId: role.userId, wecomUserId: current, clientId: 'wecom' }
    const reply = await sendRequest<LoginContent | null>({ url: '/auth/{merchantId}/wecom_login', method: 'POST', data })
    if (!reply) return createFailure('登录失败，获取员工信息错误')
    if (isSuccessfulLogin(reply)) {
      session.startSession(reply.content, { position: role.positionNo })
      session.lastChoice.remember(role)
      storeUser()
      hasRetried = false
      return { code: reply.code, content: reply.content, message: '', login: true }
    }
    if (reply.code !== 'ACCOUNT_NOT_FOUND') return createFailure('登录失败，获取员工信息失败', reply)
    if (hasRetried) return createFailure('登录失败，不存在该用户', reply)
    // Loads the roles again and retries once, because the roles may have changed.
    hasRetried = true
    return loginWithWeComUserId(current, options)
  }

  return { loginWithWeComCode, loginWithWeComUserId, loadRoles }
}
