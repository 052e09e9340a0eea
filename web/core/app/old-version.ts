import { readHandOver } from '../hand-over'
import { parseJson } from '../json'
import type { SignedInUser } from '../records/staff'
import { db, metadata, monitor, router, session } from '../services'
import { positionOf } from '../session/role'
import { chooseEdition } from '../theme/choose-edition'
import { openLiveLine } from './live-line'

/**
 * Takes over the sign-in that the previous generation of the phone app has left. It happens once: the storage is
 * emptied, the marker with it. Answers false when a page is open already.
 */
export async function migrateOldVersion() {
  const handOver = readHandOver(db)
  if (!handOver) return true
  const { merchantId, env } = handOver
  const user = parseJson<SignedInUser | null>(db.texts.getItem('qyr_business_fromOldUserInfo'))
  const refreshToken = db.texts.getItem('qyr_business_refresh_token')
  const mobile = db.texts.getItem('qyr_business_mobile')

  // Whatever else that generation has stored would only fill the phone.
  db.clearStorage()
  session.forgetPerson(merchantId)
  db.setItem('qyr_bmp_env', { env }, 0)
  // Both are records of the kind this app stores itself. The access token they bring comes with the first call.
  if (mobile) db.texts.setItem('qyr_business_mobile', mobile)
  if (refreshToken) db.texts.setItem('qyr_business_refresh_token', refreshToken)

  monitor.warn('versionUpgradeCRMSUCCESS', `Ts_${Date.now()}_mid_${merchantId}_uId_${user?.id ?? ''}`)
  if (!user || !mobile) {
    await router.replaceAll({ name: 'login' })
    return false
  }
  await welcome(user)
  return true
}

async function welcome(old: SignedInUser) {
  metadata.setUser({ ...old, status: undefined })
  const user = await metadata.getUser()
  const { accountId, id: userId, name: userName, merchantId, shopId } = user
  const mobile = db.getItem<string>('qyr_business_mobile') ?? ''
  session.lastChoice.remember({ mobile, merchantId, shopId, userId, userName, positionNo: positionOf(user) })
  db.setItem('QYR_BUSINESS_mobile', mobile)
  if (accountId) await session.loadAccountUsers({ accountId, mobile })
  chooseEdition(user)
  await openLiveLine()
}
