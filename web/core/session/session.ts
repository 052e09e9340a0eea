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
import type { Id, Reply } from '../wire'
import { createLastChoice } from './last-choice'
import { container, createRenewal } from './renewal'
import { rolesAt, settleRole, signsIn, unpackLogin } from './role'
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

/** What a sign-in by mobile is asked with; a switch of role sends the refresh token in place of the password. */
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

/** Who is signed in, by which tokens, and how that begins, goes on and ends. */
export function createSession(needs: Needs) {
  const { db, environment, message, metadata, request, router, wecom } = needs
  const tokens = createTokens(db)
  const lastChoice = createLastChoice(db)
  const renewal = createRenewal({ ...needs, tokens, admit, endSession })
  let leaving = false

  /**
   * Forgets whoever is signed in: what pages and services hold of her, and what lies on the phone but for the keys whose
   * owners keep them. All ways in and out lead through here.
   */
  function forgetPerson(merchantId: Id = 0) {
    bus.emit('exit-login')
    resetUserState()
    db.clearPerson()
    setCookie('wecomUserId', '', '0s')
    metadata.clear(merchantId)
  }

  /** Somebody comes in. If she is here already she goes on in her role, else she finds nothing of the person before. */
  function receive(userId: Id, at?: Id) {
    const merchantId = Number(at) || metadata.getMerchantId()
    const { id, managerRole } = metadata.getMuser()
    if (Number(id) === Number(userId) && merchantId === metadata.getMerchantId()) return managerRole
    forgetPerson(merchantId)
  }

  /** Lets in whom the server has signed in: by her mobile, or without one through WeCom. */
  function admit(content: LoginContent, { mobile, position }: { mobile?: string; position?: ManagerRole } = {}) {
    const role = receive(content.userId, content.merchantId)
    tokens.store(content.jwt, mobile)
    metadata.setConfig(content.authority ?? {})
    metadata.setUser(unpackLogin(content, position ?? role))
    metadata.setShopAssigned(content.shopAssigned ?? [])
    // Tokens without the person they belong to would leave the next start helpless.
    metadata.saveNow()
  }

  /** Lets in whom the page around the app has sent. Her details may come while the first page opens already. */
  function admitFramed(userId: Id, token: string, permissions: PermissionMap) {
    const managerRole = receive(userId)
    tokens.store({ access_token: token })
    metadata.setConfig(permissions, managerRole)
    metadata.setUser({ id: userId, managerRole })
    metadata.saveNow()
    metadata.getUser().catch(() => undefined)
  }

  /** Signs the person out and leads to the sign-in, inside WeCom to the error page. The empty text says nothing to her. */
  function endSession(text = '授权失败，请重新登录') {
    const { isQYWX } = wecom()
    const exit = isQYWX ? 'wxerror' : 'login'
    // Several calls learn of the same end, the last when she is typing her password again.
    const hasEnded = !tokens.access() && !tokens.refresh() && router.getCurrentRoute().name === exit
    if (leaving || hasEnded) return
    leaving = true

    if (text) setTimeout(() => message.showToast({ title: text }), isQYWX ? 10 : 1000)
    forgetPerson()
    const left = isQYWX
      ? router.replace({ name: 'wxerror', params: { message: text } })
      : router.replaceAll({ name: 'login' })
    const arrive = () => (leaving = false)
    left.then(arrive, arrive)
  }

  /**
   * Signs in by mobile, in one of several positions if she has chosen. Answers with the server's reply whatever it says; on
   * "SUCCESS" the person is in.
   */
  async function loginWithMobile(
    body: LoginBody,
    position?: ManagerRole,
  ): Promise<Reply<LoginContent | AccountMerchant[] | null>> {
    const data = { ...body, container: container() }
    const reply = await request<LoginContent>({ url: '/login', method: 'POST', data, not_token: true })
    if (reply.code !== 'SUCCESS') return reply
    if (!signsIn(reply)) return { code: 'FAIL', message: errorCodeMessages.FAIL, content: null }
    admit(reply.content, { mobile: body.mobile, position })
    return reply
  }

  /** Goes on as another staff user of the same account. */
  async function switchUser({ shopId, userId, positionNo }: UserPickerEntry) {
    const body: LoginBody = {
      mobile: tokens.mobile() || metadata.getMuser().mobile || '',
      refreshToken: tokens.refresh(),
      merchantId: metadata.getMerchantId(),
      shopId,
      userId,
      sn: await environment.getPushToken().catch(() => ''),
      clientId: 'app',
      deviceType: getSystemInfo().platform,
    }
    return { mobile: body.mobile, reply: await loginWithMobile(body, positionNo) }
  }

  /** Goes on in another of her positions, with the same tokens. */
  function switchPosition(entry: UserPickerEntry) {
    const user = metadata.getMuser()
    metadata.setUser({ ...user, managerRole: settleRole(user, entry.positionNo) })
    metadata.saveNow()
    const mobile = tokens.mobile()
    // The sign-in form has nothing to do with whom another system has sent.
    if (mobile || wecom().isQYWX) lastChoice.remember({ ...lastChoice.read(), ...entry, ...(mobile && { mobile }) })
  }

  /** Brings the list of roles she may switch to up to date. */
  async function loadAccountUsers({ accountId, mobile }: { accountId: Id; mobile: string }) {
    const { id } = metadata.getMuser()
    const url = `auth/{merchantId}/account/${encodeURIComponent(accountId)}`
    const reply = await request<AccountMerchant[] | null>({ url, noAuth: true })
    const answered = ['SUCCESS', 'ACCOUNT_NEED_CHOOSE_MERCHANT'].includes(reply.code) && Array.isArray(reply.content)
    const merchant = answered && reply.content!.find(({ merchantId }) => Number(merchantId) === metadata.getMerchantId())
    if (!merchant || id !== metadata.getMuser().id) return reply
    const list = { val: rolesAt(merchant), timer: Date.now(), mobile }
    db.setItem('qyr_business_userPickerList', JSON.stringify(list))
    return reply
  }

  /** The start address names a merchant: who is signed in at another one is signed in no more. */
  function openMerchant(id: Id) {
    if (id && id !== metadata.getMerchantId()) forgetPerson(id)
  }

  /** Whether pages may open: she has signed in by mobile, another system has sent her, or WeCom knows her. */
  function isSignedIn() {
    return !!tokens.mobile() || !!tokens.access() || (wecom().isQYWX && !!renewal.wecomUserId())
  }

  return {
    ...renewal,
    token: tokens.access,
    lastChoice,
    forgetPerson,
    admit,
    admitFramed,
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
