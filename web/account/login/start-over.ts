import { db, metadata, socket } from '@/core/services'
import { readLastLogin } from '@/core/session/role'
import type { LastLoginInfo } from '@/core/wire'

/** What outlives a visit to the sign-in page. A new key that must survive a sign-out goes here. */
const kept = [
  'last_login_info',
  'qyr_bmp_env',
  'qyr_business_mobile',
  'qyr_crm_themeColor',
  'QYR_crm_workSpace',
  'QYR_crm_commonUse',
  'homeModuleSort',
  'EDUCATIONAL_COOPERATION',
  'qyr_crm_wechat_info',
  'qyr_crm_package_before',
  'optScene',
  'QYR_crm_advertList',
  'qyr_crm_system_upgrade_since',
  'qyr_crm_system_upgrade',
  'launch_scene',
]
const keptCompletions = ['SERVICE', 'BIRTH', 'RIGHTS', 'RIGHTS_REMIND']

/** Signs the phone out entirely, whoever was signed in, and answers with the last choice of merchant and role. */
export function startOver(): LastLoginInfo {
  metadata.clear()
  void socket.close()
  const last = readLastLogin(db)
  const completions = keptCompletions.map(type => `completion_${last.mobile}_${last.merchantId}_${type}`)
  const values = [...kept, ...completions].map(key => [key, db.getItem(key)] as const)
  db.clearStorage()
  for (const [key, value] of values) if (value !== null && value !== '') db.setItem(key, value)
  return last
}
