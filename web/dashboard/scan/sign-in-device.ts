import { confirm } from '@/runtime/confirm'
import { signInDevice, signInDeviceByAccessToken } from '@/core/calls/account'
import type { DeviceSignIn } from '@/core/records/sign-in'
import { isShopOwner } from '@/core/metadata/roles'
import { contentOf } from '@/core/request/content-of'
import { environment, message, metadata, session, wecom } from '@/core/services'
import { readWechatIdentity } from '@/core/wecom/wechat-identity'
import { whileSaving } from '@/kit/requests/while-loading'
import { showFailure } from '@/kit/requests/show-failure'

/** Names of the app and device to sign in, as the server expects them. They depend on whether this app runs in WeCom. */
const clients = {
  login: { wecom: { clientId: 'mp_app', deviceType: 'windows' }, app: { clientId: 'app', deviceType: 'windows' } },
  telephoneLogin: { wecom: { clientId: 'wecom', deviceType: 'wecom' }, app: { clientId: 'app', deviceType: 'phone' } },
} as const

/**
 * Signs the user in on the computer ("login") or phone ("telephoneLogin") that shows the scanned code. Only shop owners can sign in on
 * another phone.
 */
export async function signInOtherDevice(kind: 'login' | 'telephoneLogin', uuid: string) {
  const { id: userId, name, mobile, shopId, managerRole, initRoleCode } = metadata.getMuser()
  const isPhone = kind === 'telephoneLogin'
  if (isPhone && !isShopOwner(managerRole)) {
    return message.showToast({ title: '亲，你没有权限登录，请联系管理员', icon: 'error' })
  }
  if (isPhone && initRoleCode === 'USER') return message.error('操作请求失败')
  if (!mobile || !userId) return message.error('登录失败，请重新登录')

  const device = isPhone ? '该手机' : '该电脑'
  const content = `${device}将登录您的账号（${name}）。如果不是您本人在操作，请取消`
  if (!(await confirm({ title: `确认在${device}上登录吗？`, content, confirmText: '登录' }))) return

  async function sendSignIn() {
    const identity = wecom.isQYWX && !isPhone ? readWechatIdentity() : { sn: await environment.getPushToken().catch(() => '') }
    // Waits if the session is being renewed, because the present refresh token is about to become invalid.
    await session.tokenToSend()
    const refreshToken = session.refreshToken()
    const send = refreshToken ? signInDevice : signInDeviceByAccessToken
    return send({
      ...clients[kind][wecom.isQYWX ? 'wecom' : 'app'],
      merchantId: metadata.getMerchantId(),
      shopId: shopId || null,
      userId: userId!,
      mobile: mobile!,
      uuid,
      refreshToken,
      ...identity,
    } satisfies DeviceSignIn)
  }
  const reply = await showFailure(whileSaving(sendSignIn()).then(answer => (contentOf(answer), answer)))
  if (reply) message.showToast({ title: `扫码登录${reply.message ?? ''}`, icon: isPhone ? 'none' : 'success' })
}
