import { bus } from '@/runtime/bus'
import { getCookie } from '../cookies'
import { removeOldVersionMarker, readOldVersionMarker } from '../old-version-marker'
import { isRecord, parseJson } from '../json'
import { pathOf } from '../router/routes'
import { getQueryVariable, readStartMerchantId } from '../start-address'
import { getAuthUrl } from './authorize'
import { getJsapiSignContent, type WecomClient } from './client'
import type { WecomLoginResult, WecomNeeds } from './context'
import type { createSignIn } from './sign-in'

interface Needs extends WecomNeeds {
  client: WecomClient
  signIn: ReturnType<typeof createSignIn>
}

function importOldMetadata({ db, metadata }: WecomNeeds) {
  const left = readOldVersionMarker(db)
  const snapshot = left && parseJson(db.texts.getItem(`QYR_CRM_metadata_${left.env}`))
  if (isRecord(snapshot) && isRecord(snapshot.val)) metadata.importSnapshot(snapshot.val)
  removeOldVersionMarker(db)
}

/**
 * Signs in the WeCom user when the app starts. If the user isn't known yet, leaves the app for WeCom's authorisation page, and the promise
 * never settles.
 */
export async function startWecomSession(needs: Needs) {
  const { metadata, session, client, signIn } = needs
  importOldMetadata(needs)
  if (!metadata.getMerchantId()) session.openMerchant(readStartMerchantId())
  if (!metadata.getMerchantId()) return

  const code = getQueryVariable('code')
  const known = getCookie('wecomUserId')
  if (!code && !known) return leaveForAuthorisation(needs)

  async function login(): Promise<WecomLoginResult | undefined> {
    // After a reload, the address still contains the old code, which can't be used again. A known user doesn't need it.
    if (known) return code && session.token() ? undefined : signIn.loginWithWeComUserId(known)
    session.clearUser(metadata.getMerchantId())
    session.lastChoice.forget()
    return signIn.loginWithWeComCode(code!)
  }
  client.whenRegistered().catch(() => undefined)
  handleLoginResult(needs, await login())
}

const errorPage = `#${pathOf('wxerror')}`

/**
 * Opens the error page if the sign-in has failed; otherwise leaves that page if it is open. `result` is `undefined` if the user was already
 * signed in.
 */
function handleLoginResult({ db, metadata, session }: WecomNeeds, result?: WecomLoginResult) {
  const error = !!result && !result.login
  bus.emit('qywx_login_status_change', error)
  if (error) {
    // Removes the stored WeCom id and role, so that the next start asks WeCom who the user is. After a network failure, they stay
    // valid.
    if (result.isRefused) session.clearUser(metadata.getMerchantId())
    db.setItem('setupError', { login: false, error, errorReason: result.message })
    history.replaceState(null, '', errorPage)
  } else {
    db.removeItem('setupError')
    if (location.hash.startsWith(errorPage)) history.replaceState(null, '', '#/')
  }
}

async function leaveForAuthorisation(needs: WecomNeeds) {
  const sign = await getJsapiSignContent(needs.request).catch(() => undefined)
  if (!sign) return handleLoginResult(needs, { code: 'FAIL', message: '获取签名信息失败' })
  location.href = getAuthUrl(needs.db, sign)
  return new Promise<never>(() => {})
}
