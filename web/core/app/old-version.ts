import { readOldVersionMarker } from '../old-version-marker'
import { parseJson } from '../json'
import type { SignedInUser } from '../records/staff'
import { text } from '../request/shape'
import { db, metadata, monitor, router, session } from '../services'
import { positionOf } from '../session/role'
import { chooseEdition } from '../theme/choose-edition'
import { connectSocket } from './connect-socket'

/**
 * Takes over the session of the previous version of the phone app, and deletes that version's other data. Returns `true` if the caller
 * should open home, also if that version wasn't installed. If no user was signed in there, opens the sign-in page and returns `false`.
 */
export async function migrateOldVersion() {
  const oldVersion = readOldVersionMarker(db)
  if (!oldVersion) return true
  const { merchantId, env } = oldVersion
  const user = parseJson<SignedInUser | null>(db.texts.getItem('qyr_business_fromOldUserInfo'))
  const refreshToken = db.texts.getItem('qyr_business_refresh_token')
  const mobile = db.texts.getItem('qyr_business_mobile')

  db.clearStorage()
  session.clearUser(merchantId)
  db.setItem('qyr_bmp_env', { env }, 0)
  if (mobile) db.texts.setItem('qyr_business_mobile', mobile)
  if (refreshToken) db.texts.setItem('qyr_business_refresh_token', refreshToken)

  monitor.warn('versionUpgradeCRMSUCCESS', `Ts_${Date.now()}_mid_${merchantId}_uId_${user?.id ?? ''}`)
  if (!user || !mobile) {
    await router.replaceAll({ name: 'login' })
    return false
  }
  await resumeSession(user)
  return true
}

/**
 * Signs in the user of the previous version. If the user's data can't be loaded, continues with what that version has stored, because this
 * function runs only once.
 */
async function resumeSession(old: SignedInUser) {
  metadata.setUser({ ...old, status: undefined })
  const user = await metadata.getUser().catch(metadata.getMuser)
  // The server has refused to renew the session, so the user was signed out.
  if (!user.id) return
  const { accountId, id: userId, name: userName, merchantId, shopId } = user
  const mobile = db.getItem('qyr_business_mobile', text) ?? ''
  session.lastChoice.remember({ mobile, merchantId, shopId, userId, userName, positionNo: positionOf(user) })
  db.setItem('QYR_BUSINESS_mobile', mobile)
  chooseEdition(user)
  void connectSocket()
  // An error is ignored, because the home page loads the user's roles again when it is pulled down. If the user's data hasn't loaded,
  // there is probably no connection, and another request would only delay the start.
  if (accountId && user.status) await session.loadAccountUsers({ accountId, mobile }).catch(() => undefined)
}
