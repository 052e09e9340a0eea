import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

/** A group of prepared messages ("scripts") or materials. */
export interface ScriptGroup {
  no: string
  name: string
}
export const scriptGroup = shape<ScriptGroup>({ no: text, name: text }, {})

export type ScriptPartKind = 'text' | 'image' | 'news' | 'MALL_ITEM' | 'COUPON_ACTIVITY'

/** The content of a message that the merchant has prepared for chats. */
export interface ScriptContent {
  /** For links ("news"): a page of the merchant's mini program, of its online mall, or of another website. */
  subMsgType?: 'miniprogram' | 'MALL' | 'OTHER'
  /** The text of the message. For products and coupon activities, a list that contains the id. */
  content?: string | (Id | string)[] | null
  title?: string
  desc?: string
  /** Address of the linked web page, or path of the mini program's page. */
  link?: string
  imgUrl?: string
  name?: string
  /** Id of the picture in WeCom, where uploaded pictures are deleted after some days. */
  mediaid?: string
}
const contentReaders = {
  subMsgType: text<'miniprogram' | 'MALL' | 'OTHER'>, content: asSent<ScriptContent['content']>, title: text, desc: text, link: text, imgUrl: text, name: text,
  mediaid: text,
}
const scriptContent = shape<ScriptContent>({}, contentReaders)

export interface ScriptPart extends ScriptContent {
  msgType: ScriptPartKind
}
const scriptPart = shape<ScriptPart, ScriptContent>({ msgType: text }, {}, scriptContent)

/** Several messages that the merchant has prepared to be sent one after the other. */
export interface Script {
  id: Id
  title: string
  groupNo?: string
  isNotifyUser?: YesNo
  ext: ScriptPart[]
}
export const script = shape<Script>({ id: number, title: text, ext: list(scriptPart) }, { groupNo: text, isNotifyUser: text })

/** A picture, link, product or coupon activity that employees can send in chats. */
export interface Material {
  id: Id
  msgType: ScriptPartKind
  groupNo?: string
  ext: ScriptContent
}
export const material = shape<Material>({ id: number, msgType: text, ext: scriptContent }, { groupNo: text })

/** A campaign in which customers can get coupons in the online mall. */
export interface CouponActivity {
  id: Id
  name: string
  startTime?: EpochMs
  endTime?: EpochMs
  status?: string
}
export const couponActivity = shape<CouponActivity>({ id: number, name: text }, { startTime: time, endTime: time, status: text })
