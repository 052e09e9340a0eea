import { isRecord, parseJson } from '../json'
import { db, metadata, monitor, router, session } from '../services'
import { chooseEdition } from '../theme/choose-edition'
import type { Id, LastLoginInfo } from '../wire'
import { openLiveLine } from './live-line'

/**
 * Opens the home page for somebody the server has just let in: remembers her choice, and loads what every page needs
 * of her. Whatever pages were open go, and with them all that they held of whoever was signed in before.
 */
export async function enterApp(mobile: string, accountId: Id, chosen: LastLoginInfo) {
  db.setItem('QYR_BUSINESS_mobile', mobile)
  forgetRolesOfOthers(mobile)
  // The very next request asks in which of several positions she works, and finds it here.
  rememberChoice({ ...chosen, mobile })
  if (chosen.userId) await session.loadAccountUsers({ accountId, mobile })
  try {
    const user = await metadata.getUser()
    await metadata.get(['merchantInterConfig', 'shop', 'position', 'shopModule'])
    chooseEdition(user)
    await openLiveLine()
    await router.replaceAll({ name: 'dashboard' })
  } catch (error) {
    monitor.sendAppError(error, 'login getUser')
  }
}

function forgetRolesOfOthers(mobile: string) {
  const roles = parseJson(db.getItem('qyr_business_userPickerList'))
  if (isRecord(roles) && roles.mobile !== mobile) db.removeItem('qyr_business_userPickerList')
}

/** Keeps as what she has chosen to work. Only who belongs to a shop has a position. */
export function rememberChoice(chosen: LastLoginInfo) {
  const info: LastLoginInfo = { ...chosen, timer: Date.now() }
  if (!info.shopId) delete info.positionNo
  db.setItem('last_login_info', JSON.stringify(info))
}
