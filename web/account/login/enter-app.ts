import { getClientKind } from '@/core/phone/client-kind'
import { db, message, metadata, monitor, router, session, socket, theme } from '@/core/services'
import { isRecord, parseJson } from '@/core/json'
import type { Id, LastLoginInfo, SignedInUser } from '@/core/wire'

/** Remembers the choice of somebody the server has let in, loads what every page needs of her, and opens the home page. */
export async function enterApp(mobile: string, accountId: Id, chosen: LastLoginInfo) {
  message.showToast({ title: '登录成功', icon: 'success' })
  db.setItem('QYR_BUSINESS_mobile', mobile)
  forgetRolesOfOthers(mobile)
  if (chosen.userId) await session.loadAccountUsers({ accountId, mobile })
  rememberChoice(mobile, chosen)
  try {
    const user = await metadata.getUser()
    await metadata.get(['merchantInterConfig', 'shop', 'position', 'shopModule'])
    chooseEdition(user)
    socket.initWebSocket(user.merchantId, user.shopId, user.id, getClientKind())
    await router.replaceAll({ name: 'dashboard' })
  } catch (error) {
    monitor.sendAppError(error, 'login getUser')
  }
}

function forgetRolesOfOthers(mobile: string) {
  const roles = parseJson(db.getItem('qyr_business_userPickerList'))
  if (isRecord(roles) && roles.mobile !== mobile) db.removeItem('qyr_business_userPickerList')
}

/** Must be stored before the person is loaded: with several positions, she works in the one remembered here. */
function rememberChoice(mobile: string, chosen: LastLoginInfo) {
  const info: LastLoginInfo = { ...(chosen.mobile === mobile && chosen), mobile, timer: Date.now() }
  if (!info.shopId) delete info.positionNo
  db.setItem('last_login_info', JSON.stringify(info))
}

/** The product's own edition comes in two colours, by role, and in one more for maternity care. Partner editions stay. */
function chooseEdition({ versionTheme, managerRole }: SignedInUser) {
  if (versionTheme === 'MATERNITY') {
    db.removeItem('qyr_crm_themeColor')
    db.setItem('qyr_crm_LOGIN_themeColor', 'qyrycb')
    return theme.init({ themeVersion: 'qyrycb' })
  }
  db.removeItem('qyr_crm_LOGIN_themeColor')
  if (!['qyr', 'velumira', 'qyrycb'].includes(theme.version)) return
  if (managerRole === 'SECOND') {
    if (theme.versionMap !== 'qyr') theme.init({ themeVersion: 'qyr' }, true)
  } else if (theme.versionMap !== 'vlm') {
    db.removeItem('qyr_crm_themeColor')
    theme.init({ themeVersion: 'velumira' })
  }
}
