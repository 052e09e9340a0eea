import { bus } from '@/runtime/bus'
import { getCookie } from '../cookies'
import { endHandOver, readHandOver } from '../hand-over'
import { isRecord, parseJson } from '../json'
import { pathOf } from '../router/routes'
import { getQueryVariable, namedMerchant } from '../start-address'
import { redirectToWecomAuth } from './authorize'
import { getJsapiSignContent, setupWecomContext } from './client'
import type { WecomContext, WecomLoginResult, WecomNeeds } from './context'
import type { createSignIn } from './sign-in'

interface Needs extends WecomNeeds {
  context: WecomContext
  signIn: ReturnType<typeof createSignIn>
}

/** How long the first page waits for WeCom's client to answer. */
const patience = 5000

/** Takes over what the previous generation of the app has kept of the merchant. */
function takeOverSnapshot({ db, metadata }: WecomNeeds) {
  const left = readHandOver(db)
  const snapshot = left && parseJson(db.texts.getItem(`QYR_CRM_metadata_${left.env}`))
  if (isRecord(snapshot) && isRecord(snapshot.val)) metadata.init(snapshot.val)
  endHandOver(db)
}

/** The start inside WeCom: signs in whom WeCom knows, while its client gets to know the page. */
export async function startWecomSession(needs: Needs) {
  const { metadata, session, context, signIn } = needs
  takeOverSnapshot(needs)
  if (!metadata.getMerchantId()) session.openMerchant(namedMerchant())
  if (!metadata.getMerchantId()) return

  const code = getQueryVariable('code')
  const known = getCookie('wecomUserId')
  if (!code && !known) return leaveForAuthorisation(needs)

  async function login(): Promise<WecomLoginResult | undefined> {
    // A code that is still in the address has served already; the session it brought may have run out since.
    if (known) return code && session.token() ? undefined : signIn.loginWithWeComUserId(known)
    session.clearUser(metadata.getMerchantId())
    session.lastChoice.forget()
    return signIn.loginWithWeComCode(code!)
  }
  const clientAnswers = Promise.race([
    setupWecomContext(context, needs),
    new Promise(resolve => setTimeout(resolve, patience)),
  ])
  const [result] = await Promise.all([login(), clientAnswers])
  report(needs, result)
}

const errorPage = `#${pathOf('wxerror')}`

/** A failure opens the error page, which says why, and requests wait. After a success nobody is left standing there. */
function report({ db }: WecomNeeds, result?: WecomLoginResult) {
  const error = !!result && !result.login
  bus.emit('qywx_login_status_change', error)
  if (error) {
    db.setItem('setupError', { login: false, error, errorReason: result.message })
    history.replaceState(null, '', errorPage)
  } else {
    db.removeItem('setupError')
    if (location.hash.startsWith(errorPage)) history.replaceState(null, '', '#/')
  }
}

async function leaveForAuthorisation(needs: WecomNeeds) {
  const sign = await getJsapiSignContent(needs).catch(() => undefined)
  if (!sign) return report(needs, { code: 'FAIL', message: '获取签名信息失败' })
  redirectToWecomAuth(needs.db, sign)
  return new Promise<never>(() => {})
}
