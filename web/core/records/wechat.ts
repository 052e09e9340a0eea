import type { Id, YesNo } from '../wire'

/** A WeChat account through which a shop talks to its customers. */
export interface ShopWechat {
  id: Id
  /** Its id at the server's gateway to WeChat; absent until it has signed in for the first time. */
  appId?: string
  wechatId?: string
  nickName?: string
  smallHeadImgUrl?: string
  /** "ONLINE", or anything else. */
  loginStatus?: string
  unReadCount?: number
  /** The region through which it signed in last. */
  loginRegionId?: string
  /** Which of its contacts the customer is, where a customer was asked for. */
  customerWechatId?: Id
  isSelection?: YesNo
}

export interface ShopWechats {
  wechatStatus?: string
  shopWechats?: ShopWechat[]
}

export interface WechatLoginQr {
  /** The address of the picture; empty when the phone has been asked directly. */
  qrData?: string
  appId?: string
  uuid?: string
}

export interface WechatLogin {
  /** "LOGIN_ING" while the phone has not answered. */
  loginStatus?: string
  /** 2 when it has signed in. */
  status?: number
  loginInfo?: { wxid?: string }
  /** WeChat wants a computer to prove who it is. */
  checkLoginUrl?: string
}

/** What the gateway to WeChat puts into its answers when it has failed. */
export interface GatewayFailure {
  ret?: number
  Code?: number
  data?: unknown
}
