import { getClientKind } from '@/core/phone/client-kind'
import { db, message, metadata, monitor, router, session, socket } from '@/core/services'
import { isRecord, parseJson } from '@/core/json'
import { chooseEdition } from '@/core/theme/choose-edition'
import type { Id, LastLoginInfo } from '@/core/wire'

/** Remembers the choice of somebody the server has let in, loads what every page needs of her, and opens the home page. */
export async function enterApp(mobile: string, accountId: Id, chosen: LastLoginInfo) {
  message.showToast({ title: '登录成功', icon: 'success' })
  db.setItem('QYR_BUSINESS_mobile', mobile)
  forgetRolesOfOthers(mobile)
  // The very next request asks in which of several positions she works, and finds it here.
  rememberChoice(mobile, chosen)
  if (chosen.userId) await session.loadAccountUsers({ accountId, mobile })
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

function rememberChoice(mobile: string, chosen: LastLoginInfo) {
  const info: LastLoginInfo = { ...chosen, mobile, timer: Date.now() }
  if (!info.shopId) delete info.positionNo
  db.setItem('last_login_info', JSON.stringify(info))
}
