import { encodeQR } from 'qr'
import type {
  checkWechatLogin,
  createWechatLoginQr,
  getCurrentRegion,
  getCustomerWechat,
  getProxyCities,
  getShopWechatQrcode,
  getShopWechats,
  getWechatSystemConfig,
  refreshWechatLoginStatus,
  setProxyMapping,
  updateShopWechatStatus,
} from '@/core/calls/wechat-accounts'
import type { Id } from '@/core/wire'
import { accountDeletion, gatewayAccount, loginCheck, loginQrRequest, proxyRegion } from '@/core/records/wechat-account'
import { type Routes, withPermission } from '../api'
import { found, ok, Refusal } from '../replies'
import type { Staff } from '../salon/records'
import { seesShop } from '../sign-in/roles'
import { findAccount } from './access'
import { countUnread, refuseUnreadableChat } from './chat-routes'
import { toContact } from './friend-routes'
import { wechatOf } from './wechat'

/** Regions from which a WeChat account can sign in, with the number of the proxy server for each. */
const regions = new Map([
  ['上海-上海', '310000'],
  ['北京-北京', '110000'],
  ['浙江-杭州', '330100'],
  ['浙江-宁波', '330200'],
  ['江苏-南京', '320100'],
  ['江苏-苏州', '320500'],
  ['广东-广州', '440100'],
  ['广东-深圳', '440300'],
  ['四川-成都', '510100'],
])

/** Number of times that the app has to ask whether a QR code was scanned. Then the simulated WeChat signs the account in. */
const pollsUntilSignedIn = 2

const toQrCode = (code: string) => `data:image/svg+xml,${encodeURIComponent(encodeQR(code, 'svg', { border: 2 }))}`

/** Adds the endpoint that tells the app which merchants can chat with customers on WeChat. In the demo these are all. */
export const chatConfigRoutes: Routes = ({ forStaff }, { salons }) => {
  forStaff<typeof getWechatSystemConfig>('GET /wechat/system_config', () => ok({ wechat: { includes: [...salons.keys()] } }))
}

/**
 * Adds the endpoints for the shops' WeChat accounts. WeChat is simulated: accounts are signed in shortly after the QR code was shown.
 */
export const accountRoutes: Routes = withPermission('chatOnWechat', ({ forStaff }) => {
  const signIns = new Map<string, { staff: Staff; shopId: Id; wechatId: string; appId: string; regionId: string; polls: number }>()

  forStaff<typeof getShopWechats>('GET /wechat/{merchantId}/shop_wechat', call => {
    const { salon, me, query } = call
    const { shopId, userWxId } = query
    const ofShop = salon.serviceAccounts
      .where(account => account.shopId === Number(shopId) && seesShop(me, account.shopId))
      .map(account => ({ ...account, unReadCount: countUnread(call, { shopId, shopWechatId: account.id }) }))
    const { friends } = wechatOf(salon)
    const accounts = userWxId
      ? friends
          .where(({ wechatId }) => wechatId === userWxId)
          .flatMap(({ id, shopWechatId }) =>
            ofShop.filter(account => account.id === shopWechatId).map(account => ({ ...account, customerWechatId: id })),
          )
      : ofShop
    return ok({ wechatStatus: 'NORMAL', shopWechats: accounts })
  })

  forStaff<typeof getCustomerWechat>('GET /wechat/{merchantId}/customer_wechat/:id', call => {
    const friend = found(wechatOf(call.salon).friends.get(call.id))
    refuseUnreadableChat(call, friend)
    return ok(toContact(call, friend))
  })

  forStaff<typeof getShopWechatQrcode>('GET /wechat/{merchantId}/shop_wechat/getQrcode', ({ salon, me, query }) => {
    const { wechatId } = findAccount(salon, me, query.appId)
    return ok({ url: toQrCode(`https://quorvia.invalid/friend/${wechatId}`) })
  })

  forStaff<typeof getCurrentRegion>('GET /wechat/{merchantId}/current_region', () => ok('上海市'))
  forStaff<typeof getProxyCities>('GET /wechat/{merchantId}/proxy_cities', () => ok([...regions.keys()]))
  forStaff<typeof setProxyMapping>('POST /wechat/{merchantId}/proxy_mapping', proxyRegion, ({ body }) =>
    ok([{ proxy_number: found(regions.get(body.proxyCity ?? '')) }]),
  )

  forStaff<typeof createWechatLoginQr>('POST /wechat/{merchantId}/wechat_qr', loginQrRequest, ({ salon, me, body }) => {
    const { shopId, shopWxId = '', regionId = '' } = body
    found(salon.shops.find(shop => shop.id === shopId && seesShop(me, shop.id)))
    const uuid = crypto.randomUUID()
    const wechatId = shopWxId || `wxid_${uuid.slice(0, 8)}`
    const [known] = salon.serviceAccounts.where(account => account.wechatId === wechatId)
    if (known && !seesShop(me, known.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    const appId = known?.appId ?? `wx_app_${wechatId}`
    signIns.set(uuid, { staff: me, shopId: shopId!, wechatId, appId, regionId, polls: 0 })
    return ok({ uuid, appId, qrData: toQrCode(`https://quorvia.invalid/wechat/${uuid}`) })
  })

  forStaff<typeof checkWechatLogin>('POST /wechat/{merchantId}/check_login', loginCheck, ({ salon, me, body, announceChange }) => {
    const signIn = signIns.get(body.uuid ?? '')
    if (signIn?.staff !== me) throw new Refusal('WECHAT_LOGIN_REQR', '二维码已失效')
    if (++signIn.polls < pollsUntilSignedIn) return ok({ loginStatus: 'LOGIN_ING', status: 0 })
    const { shopId, wechatId, appId, regionId } = signIn
    const [known] = salon.serviceAccounts.where(account => account.wechatId === wechatId)
    const account = known ?? salon.serviceAccounts.add({ shopId, wechatId, nickName: '新客服号' })
    if (!known) wechatOf(salon).newDevices.add(account.id)
    Object.assign(account, { appId, loginStatus: 'ONLINE', loginRegionId: regionId })
    announceChange('ACCOUNT', shopId)
    return ok({ loginStatus: 'ONLINE', status: 2, loginInfo: { wxid: wechatId } })
  })

  forStaff<typeof refreshWechatLoginStatus>('POST /wechat/{merchantId}/login_status', gatewayAccount, ({ salon, me, body }) =>
    ok({ loginStatus: findAccount(salon, me, body.appId).loginStatus ?? '' }),
  )

  forStaff<typeof updateShopWechatStatus>(
    'PATCH /wechat/{merchantId}/wechat_status',
    accountDeletion,
    ({ salon, me, body, announceChange }) => {
      if (body.status !== 'DELETED') throw new Refusal('INVALID_PARAMS', '参数校验失败')
      const account = salon.serviceAccounts.get(body.id!)
      if (!account) throw new Refusal('NOT_FOUND', '该客服号已经被删除')
      if (!seesShop(me, account.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
      salon.serviceAccounts.delete(account.id)
      wechatOf(salon).eraseContacts(account.id)
      announceChange('ACCOUNT', account.shopId)
      return ok()
    },
  )
})
