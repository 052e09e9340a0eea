import { asSent, code, id, list, nullable, optional, shape, text, time, yesNo, type RecordOf } from '@/core/request/shape'
import type { Id } from '@/core/wire'

/** A group of prepared messages ("scripts") or materials. */
export interface ScriptGroup extends RecordOf<typeof scriptGroup> {}
export const scriptGroup = shape({ no: text, name: text })

export type ScriptPartKind = 'text' | 'image' | 'news' | 'MALL_ITEM' | 'COUPON_ACTIVITY'

/** The content of a message that the merchant has prepared for chats. */
export interface ScriptContent extends RecordOf<typeof scriptContent> {}
const scriptContent = shape({
  /** For links ("news"): a page of the merchant's mini program, of its online mall, or of another website. */
  subMsgType: optional(code<'miniprogram' | 'MALL' | 'OTHER'>),
  /** The text of the message. For products and coupon activities, a list that contains the id. */
  content: nullable(asSent<string | (Id | string)[]>),
  title: optional(text),
  desc: optional(text),
  /** Address of the linked web page, or path of the mini program's page. */
  link: optional(text),
  imgUrl: optional(text),
  name: optional(text),
  /** Id of the picture in WeCom, where uploaded pictures are deleted after some days. */
  mediaid: optional(text),
})

export interface ScriptPart extends RecordOf<typeof scriptPart> {}
const scriptPart = shape({ ...scriptContent.fields, msgType: code<ScriptPartKind> })

/** Several messages that the merchant has prepared to be sent one after the other. */
export interface Script extends RecordOf<typeof script> {}
export const script = shape({
  id,
  title: text,
  groupNo: optional(text),
  isNotifyUser: optional(yesNo),
  ext: list<ScriptPart>(scriptPart),
})

/** A picture, link, product or coupon activity that employees can send in chats. */
export interface Material extends RecordOf<typeof material> {}
export const material = shape({ id, msgType: code<ScriptPartKind>, groupNo: optional(text), ext: scriptContent })

/** A campaign in which customers can get coupons in the online mall. */
export interface CouponActivity extends RecordOf<typeof couponActivity> {}
export const couponActivity = shape({
  id,
  name: text,
  startTime: optional(time),
  endTime: optional(time),
  status: optional(text),
})
