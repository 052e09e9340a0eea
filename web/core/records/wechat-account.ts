import { asSent, id, list, number, optional, shape, text, yesNo, type RecordOf } from '../request/shape'
import { oneOf } from '../request/body'

/** A service account: a WeChat account that a shop uses to chat with its customers. */
export interface ShopWechat extends RecordOf<typeof shopWechat> {}
const shopWechat = shape({
  id,
  shopId: optional(id),
  /** Id of the account at the gateway to WeChat. Missing until the account has signed in. */
  appId: optional(text),
  wechatId: optional(text),
  nickName: optional(text),
  smallHeadImgUrl: optional(text),
  loginStatus: optional(text),
  unReadCount: optional(number),
  loginRegionId: optional(text),
  /** Id of the customer as a contact of this account. Only set in responses about a single customer. */
  customerWechatId: optional(id),
  isSelection: optional(yesNo),
})

export interface ShopWechats extends RecordOf<typeof shopWechats> {}
export const shopWechats = shape({ wechatStatus: optional(text), shopWechats: optional(list<ShopWechat>(shopWechat)) })

export interface WechatLoginQr {
  /** Picture of the QR code to scan. Empty if the phone asks for a confirmation instead. */
  qrData?: string
  appId?: string
  uuid?: string
  captchCode?: string
}

export interface GatewayFailure extends RecordOf<typeof gatewayFailure> {}
const gatewayFailure = shape({ ret: optional(number), Code: optional(number), data: optional(asSent<unknown>) })

export interface WechatLogin extends RecordOf<typeof wechatLogin> {}
export const wechatLogin = shape({
  ...gatewayFailure.fields,
  /** "LOGIN_ING" until the user has responded on the phone. */
  loginStatus: optional(text),
  /** 2 if the account is signed in. */
  status: optional(number),
  loginInfo: optional(shape({ wxid: optional(text) })),
  /** Address of a verification page, which the user has to open on a computer. */
  checkLoginUrl: optional(text),
})

export const accountDeletion = shape({ id, status: oneOf('DELETED') })
export const loginQrRequest = shape({ shopWxId: optional(text), shopId: id, regionId: text, isReQr: optional(oneOf('Y')) })
export const loginCheck = shape({
  shopId: id,
  regionId: text,
  uuid: optional(text),
  appId: optional(text),
  captchCode: optional(text),
})
export const gatewayAccount = shape({ appId: text })
export const proxyRegion = shape({ proxyCity: text })
