import { asSent, list, number, shape, text } from '../request/shape'
import type { Id, YesNo } from '../wire'

/** A service account: a WeChat account that a shop uses to chat with its customers. */
export interface ShopWechat {
  id: Id
  shopId?: Id
  /** Id of the account at the gateway to WeChat. Missing until the account has signed in. */
  appId?: string
  wechatId?: string
  nickName?: string
  smallHeadImgUrl?: string
  loginStatus?: string
  unReadCount?: number
  loginRegionId?: string
  /** Id of the customer as a contact of this account. Only set in responses about a single customer. */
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
  /** Picture of the QR code to scan. Empty if the phone asks for a confirmation instead. */
  qrData?: string
  appId?: string
  uuid?: string
  captchCode?: string
}

export interface WechatLogin {
  /** "LOGIN_ING" until the user has responded on the phone. */
  loginStatus?: string
  /** 2 if the account is signed in. */
  status?: number
  loginInfo?: { wxid?: string }
  /** Address of a verification page, which the user has to open on a computer. */
  checkLoginUrl?: string
}

export interface GatewayFailure {
  ret?: number
  Code?: number
  data?: unknown
}
export const wechatLogin = shape<WechatLogin & GatewayFailure>({}, {
  loginStatus: text, status: number, loginInfo: shape({}, { wxid: text }), checkLoginUrl: text, ret: number, Code: number, data: asSent,
})
