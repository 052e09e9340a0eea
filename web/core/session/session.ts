import { bus } from '@/runtime/bus'
import type { Environment } from '../environment'
import { isFramed } from '../frame-sign-in'
import type { MessageService } from '../message'
import type { MetadataStore } from '../metadata/store'
import type { RequestClient } from '../request/client'
import { errorCodeMessages } from '../request/failure'
import type { AppRouter } from '../router/router'
import type { StorageWrapper } from '../storage'
import type { WecomContext } from '../wecom/context'
import type { AccountMerchant, Id, LoginContent, Reply } from '../wire'
import { chooseRole, rolesAt } from './account-choice'
import { container, createRenewal } from './renewal'
import { readLastLogin, signsIn, unpackLogin } from './role'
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
  const { db, message, metadata, request, router, wecom } = needs
  const tokens = createTokens(db)
  const renewal = createRenewal({ ...needs, tokens, admit, endSession })
  let leaving = false

  function admit(content: LoginContent) {
    if (content.merchantId) metadata.setMerchantId(content.merchantId)
    metadata.setConfig(content.authority ?? {})
    metadata.setUser(unpackLogin(content, readLastLogin(db)))
    metadata.setShopAssigned(content.shopAssigned ?? [])
  }

  /** Puts who has signed in into the store; answers whether the reply signed anybody in. */
  function applyLoginResult(reply: Reply<LoginContent | null>) {
    if (!signsIn(reply)) return false
    admit(reply.content)
    return true
  }

  /** Signs the person out and leads to the sign-in, inside WeCom to the error page. The empty text says nothing to her. */
  function endSession(text = '授权失败，请重新登录') {
    const { isQYWX } = wecom()
    const exit = isQYWX ? 'wxerror' : 'login'
    // Several calls learn of the same end, the last when she is typing her password again.
    const hasEnded = !tokens.access() && !tokens.refresh() && router.getCurrentRoute().name === exit
    if (leaving || hasEnded) return
    leaving = true

    bus.emit('exit-login')
    if (text) setTimeout(() => message.showToast({ title: text }), isQYWX ? 10 : 1000)
    tokens.forget()
    db.removeItem('FAST_SEARCH_PARAMS')
    metadata.clear()
    const left = isQYWX
      ? router.replace({ name: exit, params: { message: text } })
      : router.replaceAll({ name: exit })
    const arrive = () => (leaving = false)
    left.then(arrive, arrive)
  }

  /** Signs in by mobile. Answers with the server's reply whatever it says; on "SUCCESS" the person is in. */
  async function loginWithMobile(body: LoginBody): Promise<Reply<LoginContent | AccountMerchant[] | null>> {
    const data = { ...body, container: container() }
    const reply = await request<LoginContent>({ url: '/login', method: 'POST', data, not_token: true })
    if (reply.code !== 'SUCCESS') return reply
    if (!signsIn(reply)) return { code: 'FAIL', message: errorCodeMessages.FAIL, content: null }
    tokens.store(reply.content.jwt, body.mobile)
    admit(reply.content)
    // Tokens without the person they belong to would leave the next start helpless.
    metadata.saveNow()
    return reply
  }

  /** Brings the list of roles she may switch to, and the remembered choice, up to date. */
  async function loadAccountUsers({ accountId, mobile }: { accountId: Id; mobile: string }) {
    const url = `auth/{merchantId}/account/${encodeURIComponent(accountId)}`
    const reply = await request<AccountMerchant[] | null>({ url, noAuth: true })
    const answered = ['SUCCESS', 'ACCOUNT_NEED_CHOOSE_MERCHANT'].includes(reply.code) && Array.isArray(reply.content)
    const merchant = answered && reply.content!.find(({ merchantId }) => Number(merchantId) === metadata.getMerchantId())
    if (merchant) rememberRoles(merchant, mobile)
    return reply
  }

  function rememberRoles(merchant: AccountMerchant, mobile: string) {
    const last = readLastLogin(db)
    const entries = rolesAt(merchant)
    if (entries.length) {
      const list = { val: entries, timer: Date.now(), mobile }
      db.setItem('qyr_business_userPickerList', JSON.stringify(list))
      db.setItem('last_login_info', JSON.stringify(chooseRole(entries, last)))
    } else {
      const { userLevels: _, positionNo: _no, levelName: _name, levelNo: _level, ...rest } = last
      db.removeItem('qyr_business_userPickerList')
      db.setItem('last_login_info', JSON.stringify(rest))
    }
  }

  /** The start address names a merchant: who is signed in at another one is signed in no more. */
  function openMerchant(id: Id) {
    if (!id || id === metadata.getMerchantId()) return
    tokens.forget()
    metadata.setMerchantId(id)
  }

  /** Whether pages may open: she has signed in by mobile, WeCom knows her, or the page around this one has sent her. */
  function isSignedIn() {
    return !!tokens.mobile() || (wecom().isQYWX && !!renewal.wecomUserId()) || (isFramed() && !!tokens.access())
  }

  return {
    ...renewal,
    token: tokens.access,
    applyLoginResult,
    endSession,
    loginWithMobile,
    loadAccountUsers,
    openMerchant,
    isSignedIn,
  }
}

export type Session = ReturnType<typeof createSession>
