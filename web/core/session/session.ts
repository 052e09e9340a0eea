import { bus } from '@/runtime/bus'
import { getSystemInfo } from '@/runtime/system-info'
import { setCookie } from '../cookies'
import type { Environment } from '../environment'
import { resetUserState } from '../per-user'
import type { MessageService } from '@/runtime/message'
import type { MetadataStore } from '../metadata/store'
import type { AccountMerchant, LoginBody, LoginContent, PermissionMap, UserPickerEntry } from '../records/sign-in'
import type { ManagerRole } from '../records/staff'
import type { RequestClient } from '../request/client'
import { errorCodeMessages } from '../request/failure'
import type { Opening } from '../router/pages'
import type { AppRouter } from '../router/router'
import type { StorageWrapper } from '../storage'
import type { WecomContext } from '../wecom/context'
import { readWechatIdentity } from '../wecom/wechat-identity'
import type { Id, Reply } from '../wire'
import { createLastChoice } from './last-choice'
import { containerKind, createRenewal } from './renewal'
import { rolesAtMerchant, determineRole, isSuccessfulLogin, toSignedInUser } from './role'
import { storeRoles } from './stored-roles'
import { createTokens } from './tokens'

interface Needs {
  db: StorageWrapper
  environment: Environment
  message: MessageService
  metadata: MetadataStore
  request: RequestClient
  router: AppRouter
  wecom: () => WecomContext
}

export function createSession(needs: Needs) {
  const { db, environment, message, metadata, request, router, wecom } = needs
  const tokens = createTokens(db)
  const lastChoice = createLastChoice(db)
  const renewal = createRenewal({ ...needs, tokens, startSession, endSession })
  let isEnding = false

  /**
   * Deletes all data of the signed-in user, except for keys that were registered with `keepOnSignOut`. Doesn't open the sign-in page;
   * `endSession` does.
   */
  function clearUser(merchantId: Id = 0) {
    bus.emit('exit-login')
    resetUserState()
    db.clearUser()
    setCookie('wecomUserId', '', '-1s')
    metadata.clear(merchantId)
  }

  /**
   * Deletes the data of the signed-in user, unless this is the user `userId` at the merchant `at`. In that case, only returns the current
   * role.
   */
  function clearOtherUser(userId: Id, at?: Id) {
    const merchantId = Number(at) || metadata.getMerchantId()
    const { id, managerRole } = metadata.getMuser()
    if (Number(id) === Number(userId) && merchantId === metadata.getMerchantId()) return managerRole
    clearUser(merchantId)
  }

  /**
   * Starts a session after a successful sign-in. If another user was signed in, deletes that user's data first. Without `mobile`, doesn't
   * store the refresh token. Without `position`, a user who was already signed in keeps the current role.
   */
  function startSession(content: LoginContent, { mobile, position }: { mobile?: string; position?: ManagerRole } = {}) {
    const role = clearOtherUser(content.userId, content.merchantId)
    tokens.store(content.jwt, mobile)
    metadata.setConfig(content.authority ?? {})
    metadata.setUser(toSignedInUser(content, position ?? role))
    metadata.setShopAssigned(content.shopAssigned ?? [])
    // Saves the user immediately. The next start can't use the tokens without the user.
    metadata.saveNow()
  }

  /**
   * Starts a session for a user who was signed in by the page that shows the app in a frame. If the user's record can't be loaded,
   * `metadata.getUser` loads it when it is needed.
   */
  function startFramedSession(userId: Id, token: string, permissions: PermissionMap) {
    const managerRole = clearOtherUser(userId)
    tokens.store({ access_token: token })
    metadata.setConfig(permissions, managerRole)
    metadata.setUser({ id: userId, managerRole })
    metadata.saveNow()
    metadata.getUser().catch(() => undefined)
  }

  /** Signs the user out, shows `text` as a message unless it is empty, and opens the sign-in page, or the error page inside WeCom. */
  function endSession(text = '授权失败，请重新登录') {
    const { isQYWX } = wecom()
    const exit: Opening = isQYWX ? { name: 'wxerror', params: { message: text } } : { name: 'login' }
    // Ends the session only once, although several requests may fail.
    const hasEnded = !tokens.access() && !tokens.refresh() && router.getCurrentRoute().name === exit.name
    if (isEnding || hasEnded) return
    isEnding = true

    if (text) setTimeout(() => message.error(text), isQYWX ? 10 : 1000)
    clearUser()
    const finish = () => (isEnding = false)
    router.replaceAll(exit).then(finish, finish)
  }

  /**
   * Signs in by mobile number, in the given `position` if the employee has several. The session has started if the code of the returned
   * reply is "SUCCESS". With "ACCOUNT_NEED_CHOOSE_MERCHANT", the reply contains merchants with their employees. Let the user choose one,
   * and call the function again with the choice in `body`.
   */
  async function loginWithMobile(body: LoginBody, position?: ManagerRole): Promise<Reply<LoginContent | AccountMerchant[] | null>> {
    const data = { ...body, container: containerKind() }
    const reply = await request<LoginContent>({ url: '/login', method: 'POST', data, not_token: true })
    if (reply.code !== 'SUCCESS') return reply
    if (!isSuccessfulLogin(reply)) return { code: 'FAIL', message: errorCodeMessages.FAIL, content: null }
    startSession(reply.content, { mobile: body.mobile, position })
    return reply
  }

  /** Signs in as another employee of the same account. The session has changed if the reply's code is "SUCCESS". */
  async function switchUser({ shopId, userId, positionNo }: UserPickerEntry) {
    const body: LoginBody = {
      mobile: tokens.mobile() || metadata.getMuser().mobile || '',
      refreshToken: tokens.refresh(),
      merchantId: metadata.getMerchantId(),
      shopId,
      userId,
      ...readWechatIdentity(db),
      sn: await environment.getPushToken().catch(() => ''),
      clientId: 'app',
      deviceType: getSystemInfo().osName,
    }
    return { mobile: body.mobile, reply: await loginWithMobile(body, positionNo) }
  }

  /**
   * Switches to another position of the signed-in employee, also for the next sign-in. Sends no request and closes no pages; the session
   * continues.
   */
  function switchPosition(entry: UserPickerEntry) {
    const user = metadata.getMuser()
    metadata.setUser({ ...user, managerRole: determineRole(user, entry.positionNo) })
    metadata.saveNow()
    const mobile = tokens.mobile()
    // Stores the choice for the sign-in page. Users who were signed in by another website don't see that page.
    if (mobile || wecom().isQYWX) lastChoice.remember({ ...lastChoice.read(), ...entry, ...(mobile && { mobile }) })
  }

  /**
   * Loads the roles that the user can change to at the current merchant, and stores them. The stored roles stay the same if the reply
   * doesn't contain this merchant, or if another user has signed in meanwhile.
   */
  async function loadAccountUsers({ accountId, mobile }: { accountId: Id; mobile: string }) {
    const { id } = metadata.getMuser()
    const url = `auth/{merchantId}/account/${encodeURIComponent(accountId)}`
    const reply = await request<AccountMerchant[] | null>({ url, noAuth: true })
    const hasList = ['SUCCESS', 'ACCOUNT_NEED_CHOOSE_MERCHANT'].includes(reply.code) && Array.isArray(reply.content)
    const merchant = hasList && reply.content!.find(({ merchantId }) => Number(merchantId) === metadata.getMerchantId())
    if (!merchant || id !== metadata.getMuser().id) return reply
    storeRoles(db, rolesAtMerchant(merchant), { mobile })
    return reply
  }

  /** Sets the merchant of the start address. If the user belongs to another merchant, signs the user out. */
  function openMerchant(id: Id) {
    if (id && id !== metadata.getMerchantId()) clearUser(id)
  }

  /** Whether a user is signed in. Inside WeCom, also `true` for a known user who has no token yet. */
  function isSignedIn() {
    return !!tokens.mobile() || !!tokens.access() || (wecom().isQYWX && !!renewal.wecomUserId())
  }

  return {
    ...renewal,
    token: tokens.access,
    refreshToken: tokens.refresh,
    lastChoice,
    clearUser,
    startSession,
    startFramedSession,
    endSession,
    loginWithMobile,
    switchUser,
    switchPosition,
    loadAccountUsers,
    openMerchant,
    isSignedIn,
  }
}

export type Session = ReturnType<typeof createSession>
