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
import { signsIn } from './role'
import type { Tokens } from './tokens'

interface Needs {
  environment: Environment
  metadata: MetadataStore
  request: RequestClient
  wecom: () => WecomContext
  tokens: Tokens
  admit: (content: LoginContent, way: { mobile: string }) => void
  endSession: (text: string) => void
}

/** Refusals that a new token cures. */
const curable = ['INVALID_TOKEN', 'UNAUTHORIZED', 'ACCOUNT_AUTHORITY_UPDATE']

/** Which generation of the phone app holds the page; a browser counts as the older one. */
export const container = () => (Object.keys(window.device?.safeAreaInsets ?? {}).length ? 'APPSHELL' : 'HOSTBRIDGE')

const longestTurn = 25_000
/** What one tab stores may reach the next a moment after its turn has begun. */
const storageTravels = 100

/**
 * One tab at a time: two would spend the same refresh token. A tab that the phone has put to sleep in the middle of it
 * doesn't hold up the others for long.
 */
async function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  if (!navigator.locks || isApp()) return work()
  const patience = new AbortController()
  const timer = setTimeout(() => patience.abort(), longestTurn)
  const asked = Date.now()
  let isOurs = false
  const start = async () => {
    isOurs = true
    clearTimeout(timer)
    const hasWaited = Date.now() - asked > 20
    if (hasWaited) await new Promise(resolve => setTimeout(resolve, storageTravels))
    return work()
  }
  try {
    return await navigator.locks.request('quorvia-session', { signal: patience.signal }, start)
  } catch (error) {
    // The turn never came, or the browser refuses a page without storage its locks.
    if (!isOurs) return work()
    throw error
  }
}

/** Keeps the session alive: brings a new access token when the old one has run out, once for all who wait for it. */
export function createRenewal(needs: Needs) {
  const { environment, metadata, request, wecom, tokens, admit, endSession } = needs
  let renewing: Promise<boolean> | undefined
  let wecomIsOut = false
  bus.on('qywx_login_status_change', isOut => (wecomIsOut = isOut))

  /** Answers false when the server grants her no new token, and fails when it can't be asked. */
  async function refreshLogin(worn: string) {
    const hasNewer = () => !!tokens.access() && tokens.access() !== worn
    // In another tab somebody else may have signed in, whose token this is: who waits for one looks again.
    if (hasNewer() || metadata.isOvertaken()) return true
    const refreshToken = tokens.refresh()
    const mobile = tokens.mobile()
    const { id: userId, shopId } = metadata.getMuser()
    const data = {
      mobile,
      refreshToken,
      // A push service that fails must not sign anybody out.
      sn: await environment.getPushToken().catch(() => ''),
      clientId: 'app',
      deviceType: getSystemInfo().platform,
      container: container(),
      merchantId: metadata.getMerchantId(),
      shopId,
      userId,
    }
    const reply = await request<LoginContent>({ url: '/login', method: 'POST', data, not_auth: true, not_token: true })
      .catch((failure: RequestFailure) => {
        if (failure.status === 401) return undefined
        throw failure
      })
    // Meanwhile she may have signed out, or in as somebody else.
    if (tokens.refresh() !== refreshToken) return hasNewer()
    if (!signsIn(reply) || Number(reply.content.userId) !== Number(userId)) return false
    admit(reply.content, { mobile })
    return true
  }

  const wecomUserId = () => getCookie('wecomUserId') || String(metadata.getWxworkInfo('weComUserId'))

  async function signInThroughWecom() {
    const { id: userId, managerRole: positionNo } = metadata.getMuser()
    const result = await wecom().loginWithWeComUserId(wecomUserId(), { userId, positionNo })
    bus.emit('qxwx_user_login_complete')
    wecomIsOut = false
    if (result.login) return true
    if (result.isRefused) {
      endSession(result.message)
      return false
    }
    throw { code: 'rejectByQYWX', message: result.message || '企业微信登录已失效，请重新打开应用' }
  }

  async function start(worn: string) {
    if (wecom().isQYWX) return signInThroughWecom()
    const renewed = await inTurn(() => refreshLogin(worn))
    if (!renewed) endSession('')
    return renewed
  }

  /** Brings a newer token than the worn one. Answers false when the session is over, fails when nobody can be asked. */
  function renew(worn: string) {
    renewing ??= start(worn).finally(() => (renewing = undefined))
    return renewing
  }

  /** Only who is known can be asked for by name. */
  const canRenew = (refusal = 'INVALID_TOKEN') =>
    !!metadata.getMuser().id && (wecom().isQYWX || (curable.includes(refusal) && !!tokens.refresh()))

  return {
    renew,
    canRenew,
    wecomUserId,
    /** The token for a call that goes out now: one on its way is waited for, one that has run out is renewed first. */
    tokenToSend() {
      const isOut = () => !tokens.access() || (wecom().isQYWX && wecomIsOut)
      const coming = renewing ?? (isOut() && canRenew() ? renew('') : undefined)
      return coming ? coming.then(tokens.access) : tokens.access()
    },
  }
}
