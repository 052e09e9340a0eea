import { bus } from '@/runtime/bus'
import { getSystemInfo } from '@/runtime/system-info'
import { wait } from '@/runtime/wait'
import { getCookie } from '../cookies'
import type { Environment } from '../environment'
import type { MetadataStore } from '../metadata/store'
import { isApp } from '../phone/is-app'
import type { LoginContent } from '../records/sign-in'
import type { RequestClient } from '../request/client'
import type { RequestFailure } from '../request/failure'
import { repeatUntilAnswered } from '../request/send-once'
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

const renewableErrors = ['INVALID_TOKEN', 'UNAUTHORIZED', 'ACCOUNT_AUTHORITY_UPDATE']

/** Returns "APPSHELL" in the current version of the phone app, otherwise "HOSTBRIDGE". Sign-in requests contain it. */
export const containerKind = () => (Object.keys(window.device?.safeAreaInsets ?? {}).length ? 'APPSHELL' : 'HOSTBRIDGE')

/**
 * Maximum time in milliseconds for which a tab waits while another tab renews the token. A tab that takes longer is probably
 * suspended.
 */
const lockTimeout = 25_000
/** Milliseconds that a tab waits until it can read the tokens that another tab is storing. */
const storageDelay = 100

/**
 * Runs `work` in only one tab at a time, because some servers accept a refresh token only once. `work` has to check first whether there is
 * a new token already, because it also runs after another tab has finished.
 */
async function withTabLock<Result>(work: () => Promise<Result>): Promise<Result> {
  if (!navigator.locks || isApp()) return work()
  const timeout = new AbortController()
  const timer = setTimeout(() => timeout.abort(), lockTimeout)
  const requested = Date.now()
  let hasLock = false
  const runWithLock = async () => {
    hasLock = true
    clearTimeout(timer)
    const hasWaited = Date.now() - requested > 20
    if (hasWaited) await wait(storageDelay)
    return work()
  }
  try {
    return await navigator.locks.request('quorvia-session', { signal: timeout.signal }, runWithLock)
  } catch (error) {
    // The lock has timed out, or the browser doesn't support locks on this page.
    if (!hasLock) return work()
    throw error
  }
}

/** Gets a new access token when the old one has expired. Requests that fail at the same time share the new token. */
export function createRenewal(needs: Needs) {
  const { environment, metadata, request, wecom, tokens, startSession, endSession } = needs
  let renewing: Promise<boolean> | undefined
  let isWecomSignedOut = false
  bus.on('qywx_login_status_change', isOut => (isWecomSignedOut = isOut))

  /**
   * Gets a new token, unless another tab has already stored one or signed the user out. Returns `false` if the server refuses, and
   * rejects if there is no response.
   */
  async function refreshLogin(expired: string) {
    const hasNewer = () => !!tokens.access() && tokens.access() !== expired
    // A newer token can belong to another user, who has signed in in another tab. The request client checks that.
    if (hasNewer() || metadata.isSignedOutElsewhere()) return true
    const refreshToken = tokens.refresh()
    const mobile = tokens.mobile()
    const { id: userId, shopId } = metadata.getMuser()
    const data = {
      mobile,
      refreshToken,
      sn: await environment.getPushToken().catch(() => ''),
      clientId: 'app',
      deviceType: getSystemInfo().platform,
      container: containerKind(),
      merchantId: metadata.getMerchantId(),
      shopId,
      userId,
    }
    const send = () => request<LoginContent>({ url: '/login', method: 'POST', data, not_auth: true, not_token: true })
    // The refresh token stays valid until the token that replaces it is used, so the request can be repeated.
    const reply = await repeatUntilAnswered(send, () => navigator.onLine).catch((failure: RequestFailure) => {
      if (failure.status === 401) return undefined
      throw failure
    })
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

  /**
   * Replaces the token `expired`, even if another renewal is running. Call `renew` instead, so that simultaneous requests share a renewal.
   */
  async function startRenewal(expired: string) {
    if (wecom().isQYWX) return signInThroughWecom()
    const renewed = await withTabLock(() => refreshLogin(expired))
    if (!renewed) endSession('')
    return renewed
  }

  /**
   * Replaces the token `expired`, once for all requests that need a new one, and resolves with `true`. If the server refuses, signs the
   * user out and resolves with `false`. Rejects after other failures, such as a lost connection.
   */
  function renew(expired: string) {
    renewing ??= startRenewal(expired).finally(() => (renewing = undefined))
    return renewing
  }

  /** Whether the session can get a new token after the server has refused a request with this error code. */
  const canRenew = (errorCode = 'INVALID_TOKEN') =>
    !!metadata.getMuser().id && (wecom().isQYWX || (renewableErrors.includes(errorCode) && !!tokens.refresh()))

  return {
    renew,
    canRenew,
    wecomUserId,
    tokenToSend() {
      const hasExpired = () => !tokens.access() || (wecom().isQYWX && isWecomSignedOut)
      const renewal = renewing ?? (hasExpired() && canRenew() ? renew('') : undefined)
      if (renewal) return renewal.then(tokens.access)
      // While a user signs in on another tab, the tokens are missing for a moment. Ending the session then would delete the new ones.
      const isBeingReplaced = !tokens.access() && !!metadata.getMuser().id
      return isBeingReplaced ? wait(storageDelay).then(tokens.access) : tokens.access()
    },
  }
}
