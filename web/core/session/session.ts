import { bus } from '@/runtime/bus'
import { getSystemInfo } from '@/runtime/system-info'
import { setCookie } from '../cookies'
import type { Environment } from '../environment'
import { resetUserState } from '../per-user'
import type { MessageService } from '../message'
import type { MetadataStore } from '../metadata/store'
import type { AccountMerchant, LoginContent, PermissionMap, UserPickerEntry } from '../records/sign-in'
import type { ManagerRole } from '../records/staff'
import type { RequestClient } from '../request/client'
import { errorCodeMessages } from '../request/failure'
import type { AppRouter } from '../router/router'
import type { StorageWrapper } from '../storage'
import type { WecomContext } from '../wecom/context'
import { readWechatIdentity } from '../wecom/wechat-identity'
import type { Id, Reply } from '../wire'
import { createLastChoice } from './last-choice'
import { containerKind, createRenewal } from './renewal'
import { rolesAtMerchant, determineRole, isSuccessfulLogin, toSignedInUser } from './role'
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

/** The body of a sign-in. A change of the role sends the refresh token instead of the password. */
export interface LoginBody {
  mobile: string
  password?: string
  refreshToken?: string
  /** The device's identity. */
  sn: string
  clientId: 'app' | 'wecom'
  deviceType: string
  merchantId?: Id
  shopId?: Id
  userId?: Id
  [field: string]: unknown
}

/** Signs users in and out, and holds their tokens. */
export function createSession(needs: Needs) {
  const { db, environment, message, metadata, request, router, wecom } = needs
  const tokens = createTokens(db)
  const lastChoice = createLastChoice(db)
  const renewal = createRenewal({ ...needs, tokens, startSession, endSession })
  let isEnding = false

  /** Removes all data of the signed-in user except for storage keys marked as kept. Runs at every sign-in and sign-out. */
  function clearUser(merchantId: Id = 0) {
    bus.emit('exit-login')
    resetUserState()
    db.clearUser()
    setCookie('wecomUserId', '', '-1s')
    metadata.clear(merchantId)
  }

  /** Removes the data of another user, or returns the role of the same one. */
  function prepareFor(userId: Id, at?: Id) {
    const merchantId = Number(at) || metadata.getMerchantId()
    const { id, managerRole } = metadata.getMuser()
    if (Number(id) === Number(userId) && merchantId === metadata.getMerchantId()) return managerRole
    clearUser(merchantId)
  }

  /** Starts a session after a successful sign-in, by mobile number or through WeCom. */
  function startSession(content: LoginContent, { mobile, position }: { mobile?: string; position?: ManagerRole } = {}) {
    const role = prepareFor(content.userId, content.merchantId)
    tokens.store(content.jwt, mobile)
    metadata.setConfig(content.authority ?? {})
    metadata.setUser(toSignedInUser(content, position ?? role))
    metadata.setShopAssigned(content.shopAssigned ?? [])
    // Without the user, the next start couldn't use the tokens.
    metadata.saveNow()
  }

  /** Starts a session for the user of the page around the app. The staff record loads while the first page opens. */
  function startFramedSession(userId: Id, token: string, permissions: PermissionMap) {
    const managerRole = prepareFor(userId)
    tokens.store({ access_token: token })
    metadata.setConfig(permissions, managerRole)
    metadata.setUser({ id: userId, managerRole })
    metadata.saveNow()
    metadata.getUser().catch(() => undefined)
  }

  /** Signs the user out and opens the sign-in page, or the error page inside WeCom. An empty text shows no message. */
  function endSession(text = '授权失败，请重新登录') {
    const { isQYWX } = wecom()
    const exit = isQYWX ? 'wxerror' : 'login'
    // Several requests may fail, the last one while the user is already typing the password again.
    const hasEnded = !tokens.access() && !tokens.refresh() && router.getCurrentRoute().name === exit
    if (isEnding || hasEnded) return
    isEnding = true

    if (text) setTimeout(() => message.showToast({ title: text }), isQYWX ? 10 : 1000)
    clearUser()
    const opened = isQYWX
      ? router.replace({ name: 'wxerror', params: { message: text } })
      : router.replaceAll({ name: 'login' })
    const finish = () => (isEnding = false)
    opened.then(finish, finish)
  }

  /** Signs in by mobile number. Returns the server's reply; the session has started if its code is "SUCCESS". */
  async function loginWithMobile(
    body: LoginBody,
    position?: ManagerRole,
  ): Promise<Reply<LoginContent | AccountMerchant[] | null>> {
    const data = { ...body, container: containerKind() }
    const reply = await request<LoginContent>({ url: '/login', method: 'POST', data, not_token: true })
    if (reply.code !== 'SUCCESS') return reply
    if (!isSuccessfulLogin(reply)) return { code: 'FAIL', message: errorCodeMessages.FAIL, content: null }
    startSession(reply.content, { mobile: body.mobile, position })
    return reply
  }

  /** Signs in as another employee of the same account. */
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

  /** Changes the user's position. The tokens stay valid. */
  function switchPosition(entry: UserPickerEntry) {
    const user = metadata.getMuser()
    metadata.setUser({ ...user, managerRole: determineRole(user, entry.positionNo) })
    metadata.saveNow()
    const mobile = tokens.mobile()
    // Users of the page around the app don't use the sign-in form.
    if (mobile || wecom().isQYWX) lastChoice.remember({ ...lastChoice.read(), ...entry, ...(mobile && { mobile }) })
  }

  /** Loads the roles that the user can change to. */
  async function loadAccountUsers({ accountId, mobile }: { accountId: Id; mobile: string }) {
    const { id } = metadata.getMuser()
    const url = `auth/{merchantId}/account/${encodeURIComponent(accountId)}`
    const reply = await request<AccountMerchant[] | null>({ url, noAuth: true })
    const hasList = ['SUCCESS', 'ACCOUNT_NEED_CHOOSE_MERCHANT'].includes(reply.code) && Array.isArray(reply.content)
    const merchant = hasList && reply.content!.find(({ merchantId }) => Number(merchantId) === metadata.getMerchantId())
    if (!merchant || id !== metadata.getMuser().id) return reply
    const list = { val: rolesAtMerchant(merchant), timer: Date.now(), mobile }
    db.setItem('qyr_business_userPickerList', JSON.stringify(list))
    return reply
  }

  /** Sets the merchant of the start address and signs out the user of another one. */
  function openMerchant(id: Id) {
    if (id && id !== metadata.getMerchantId()) clearUser(id)
  }

  /** Whether pages may open. Users of WeCom may still have to get a token. */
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
