import { parseJson } from '../json'
import { db, metadata, monitor, router, session } from '../services'
import { readLastLogin } from '../session/role'
import { chooseEdition } from '../theme/choose-edition'
import type { SignedInUser } from '../wire'
import { openLiveLine } from './live-line'

/**
 * Takes over the sign-in that the previous generation of the phone app has left. It happens once: the storage is
 * emptied, the marker with it. Answers false when a page is open already.
 */
export async function migrateOldVersion() {
  const [kind, merchantId = '', env = ''] = (localStorage.getItem('fromOldVersion') ?? '').split('__')
  if (kind !== 'App') return true
  const userText = localStorage.getItem('qyr_business_fromOldUserInfo')
  const refreshToken = localStorage.getItem('qyr_business_refresh_token')
  const mobile = localStorage.getItem('qyr_business_mobile')

  localStorage.clear()
  db.setItem('qyr_bmp_env', { env: Number(env) }, 0)
  // Both are records of the kind this app stores itself. The access token they bring comes with the first call.
  if (mobile) localStorage.setItem('qyr_business_mobile', mobile)
  if (refreshToken) localStorage.setItem('qyr_business_refresh_token', refreshToken)
  metadata.setMerchantId(merchantId)

  const user = parseJson<SignedInUser | null>(userText)
  monitor.warn('versionUpgradeCRMSUCCESS', `Ts_${Date.now()}_mid_${merchantId}_uId_${user?.id ?? ''}`)
  if (!user || !mobile) {
    await router.replaceAll({ name: 'login' })
    return false
  }
  await admit(user)
  return true
}

async function admit(old: SignedInUser) {
  db.setItem('last_login_info', old, 0)
  metadata.setUser({ ...old, status: undefined })
  const user = await metadata.getUser()
  const { accountId, mobile = '' } = user
  if (accountId) await session.loadAccountUsers({ accountId, mobile })
  db.setItem('last_login_info', JSON.stringify({ ...readLastLogin(db), ...user }))
  db.setItem('QYR_BUSINESS_mobile', mobile)
  await metadata.get(['merchantInterConfig', 'shop', 'position', 'shopModule'])
  chooseEdition(user)
  await openLiveLine()
}
