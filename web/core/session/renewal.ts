import { bus } from '@/runtime/bus'
import { getSystemInfo } from '@/runtime/system-info'
import { getCookie } from '../cookies'
import type { Environment } from '../environment'
import type { MetadataStore } from '../metadata/store'
import { isApp } from '../phone/is-app'
import type { LoginContent } from '../records/sign-in'
import type { RequestClient } from '../request/client'
import type { RequestFailure } from '../request/failure'
import type { WecomContext } from '../wecom/context'
import { isSuccessfulLogin } from './role'
import type { Tokens } from './tokens'

interface Needs {
  environment: Environment
  metadata: MetadataStore
  request: RequestClient
  wecom: () => WecomContext
  tokens: Tokens
  startSession: (content: LoginContent, options: { mobile: string }) => void
  endSession: (text: string) => void
}

/** Error codes after which a new token helps. */
const renewableErrors = ['INVALID_TOKEN', 'UNAUTHORIZED', 'ACCOUNT_AUTHORITY_UPDATE']

/** The version of the phone app that shows the page. A browser counts as the older one. */
export const containerKind = () => (Object.keys(window.device?.safeAreaInsets ?? {}).length ? 'APPSHELL' : 'HOSTBRIDGE')

/** In milliseconds. A tab that the phone has suspended doesn't block the others for longer. */
const lockTimeout = 25_000
/** In milliseconds. What one tab stores may reach the others shortly after it has released the lock. */
const storageDelay = 100

/** Runs in one tab at a time, because a refresh token is valid only once. */
async function withTabLock<Result>(work: () => Promise<Result>): Promise<Result> {
  if (!navigator.locks || isApp()) return work()
  const timeout = new AbortController()
  const timer = setTimeout(() => timeout.abort(), lockTimeout)
  const requested = Date.now()
  let hasLock = false
  const start = async () => {
    hasLock = true
    clearTimeout(timer)
    const hasWaited = Date.now() - requested > 20
    if (hasWaited) await new Promise(resolve => setTimeout(resolve, storageDelay))
    return work()
  }
  try {
    return await navigator.locks.request('quorvia-session', { signal: timeout.signal }, start)
  } catch (error) {
    // The lock timed out, or the browser offers no locks because the page has no storage.
    if (!hasLock) return work()
    throw error
  }
}

/** Renews the access token after it has expired, once for all requests that wait for it. */
export function createRenewal(needs: Needs) {
  const { environment, metadata, request, wecom, tokens, startSession, endSession } = needs
  let renewing: Promise<boolean> | undefined
  let isWecomSignedOut = false
  bus.on('qywx_login_status_change', isOut => (isWecomSignedOut = isOut))

  /** Returns `false` if the server refuses a new token; rejects if there is no answer. */
  async function refreshLogin(expired: string) {
    const hasNewer = () => !!tokens.access() && tokens.access() !== expired
    // After a sign-in in another tab, the token may belong to another user: the request client checks that.
    if (hasNewer() || metadata.isSignedOutElsewhere()) return true
    const refreshToken = tokens.refresh()
    const mobile = tokens.mobile()
    const { id: userId, shopId } = metadata.getMuser()
    const data = {
      mobile,
      refreshToken,
      // A failure of the push service must not end the session.
      sn: await environment.getPushToken().catch(() => ''),
      clientId: 'app',
      deviceType: getSystemInfo().platform,
      container: containerKind(),
      merchantId: metadata.getMerchantId(),
      shopId,
      userId,
    }
    const reply = await request<LoginContent>({ url: '/login', method: 'POST', data, not_auth: true, not_token: true })
      .catch((failure: RequestFailure) => {
        if (failure.status === 401) return undefined
        throw failure
      })
    // The user may have signed out meanwhile, or signed in as another one.
    if (tokens.refresh() !== refreshToken) return hasNewer()
    if (!isSuccessfulLogin(reply) || Number(reply.content.userId) !== Number(userId)) return false
    startSession(reply.content, { mobile })
    return true
  }

  const wecomUserId = () => getCookie('wecomUserId') || String(metadata.getWxworkInfo('weComUserId'))

  async function signInThroughWecom() {
    const { id: userId, managerRole: positionNo } = metadata.getMuser()
    const result = await wecom().loginWithWeComUserId(wecomUserId(), { userId, positionNo })
    bus.emit('qxwx_user_login_complete')
    isWecomSignedOut = false
    if (result.login) return true
    if (result.isRefused) {
      endSession(result.message)
      return false
    }
    throw { code: 'rejectByQYWX', message: result.message || '企业微信登录已失效，请重新打开应用' }
  }

  async function start(expired: string) {
    if (wecom().isQYWX) return signInThroughWecom()
    const renewed = await withTabLock(() => refreshLogin(expired))
    if (!renewed) endSession('')
    return renewed
  }

  /** Gets a newer token than the expired one. Returns `false` if the session is over; rejects if there is no answer. */
  function renew(expired: string) {
    renewing ??= start(expired).finally(() => (renewing = undefined))
    return renewing
  }

  const canRenew = (errorCode = 'INVALID_TOKEN') =>
    !!metadata.getMuser().id && (wecom().isQYWX || (renewableErrors.includes(errorCode) && !!tokens.refresh()))

  return {
    renew,
    canRenew,
    wecomUserId,
    /** The token for the next request. Waits if it is being renewed, and renews it if it has expired. */
    tokenToSend() {
      const hasExpired = () => !tokens.access() || (wecom().isQYWX && isWecomSignedOut)
      const renewal = renewing ?? (hasExpired() && canRenew() ? renew('') : undefined)
      return renewal ? renewal.then(tokens.access) : tokens.access()
    },
  }
}
