import type { DemoStep } from './step'

const accountsOfShop = [
  ['小美', 'ONLINE'],
  ['预约专线', 'OFFLINE'],
] as const

/** Adds the shops' WeChat accounts: two for the first shop, one of them offline, and one for each other shop except the last. */
export const addServiceAccounts: DemoStep = ({ id: merchantId, shops, serviceAccounts: accounts }) => {
  for (const [place, shop] of shops.slice(0, Math.max(1, shops.length - 1)).entries()) {
    for (const [name, loginStatus] of accountsOfShop.slice(0, place ? 1 : 2)) {
      const number = accounts.size + 1
      accounts.add({
        shopId: shop.id,
        appId: `wx_app_${merchantId}_${number}`,
        wechatId: `wxid_shop_${merchantId}_${number}`,
        nickName: `${shop.name}${name}`,
        smallHeadImgUrl: '',
        loginStatus,
        loginRegionId: '310000',
      })
    }
  }
}
