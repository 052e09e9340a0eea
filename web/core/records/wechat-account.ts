import { asSent, list, number, shape, text } from '../request/shape'
import type { Id, YesNo } from '../wire'

/** A service account ("客服号"): a WeChat account with which a shop chats with its customers. */
export interface ShopWechat {
  id: Id
  shopId?: Id
  /** The account's id at the gateway to WeChat; missing before its first sign-in. */
  appId?: string
  wechatId?: string
  nickName?: string
  smallHeadImgUrl?: string
  /** "ONLINE", "OFFLINE" or another state. */
  loginStatus?: string
  unReadCount?: number
  /** The region of the last sign-in. */
  loginRegionId?: string
  /** Id of the customer's contact, if the accounts of a customer were requested. */
  customerWechatId?: Id
  isSelection?: YesNo
}
const shopWechat = shape<ShopWechat>({ id: number }, {
  shopId: number, appId: text, wechatId: text, nickName: text, smallHeadImgUrl: text, loginStatus: text, unReadCount: number, loginRegionId: text,
  customerWechatId: number, isSelection: text,
})

export interface ShopWechats {
  wechatStatus?: string
  shopWechats?: ShopWechat[]
}
export const shopWechats = shape<ShopWechats>({}, { wechatStatus: text, shopWechats: list(shopWechat) })

export interface WechatLoginQr {
  /** The address of the QR code's picture; empty if the phone was asked directly. */
  qrData?: string
  appId?: string
  uuid?: string
  captchCode?: string
}

export interface WechatLogin {
  /** "LOGIN_ING" until the phone responds. */
  loginStatus?: string
  /** 2 once the account is signed in. */
  status?: number
  loginInfo?: { wxid?: string }
  /** Set if WeChat requires a verification on a computer. */
  checkLoginUrl?: string
}

/** The fields of a reply if the gateway to WeChat failed. */
export interface GatewayFailure {
  ret?: number
  Code?: number
  data?: unknown
}
export const wechatLogin = shape<WechatLogin & GatewayFailure>({}, {
  loginStatus: text, status: number, loginInfo: shape({}, { wxid: text }), checkLoginUrl: text, ret: number, Code: number, data: asSent,
})
