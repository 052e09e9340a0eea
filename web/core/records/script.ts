import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

/** A group of scripts, or of materials of one kind. */
export interface ScriptGroup {
  no: string
  name: string
}
export const scriptGroup = shape<ScriptGroup>({ no: text, name: text }, {})

export type ScriptPartKind = 'text' | 'image' | 'news' | 'MALL_ITEM' | 'COUPON_ACTIVITY'

/** What a script or a material contains for the chat. */
export interface ScriptContent {
  /** Only for "news": a page of the merchant's mini program, of the mall, or of any other site. */
  subMsgType?: 'miniprogram' | 'MALL' | 'OTHER'
  /** A text, or a list with the id of a product or coupon activity. */
  content?: string | (Id | string)[] | null
  title?: string
  desc?: string
  /** An address, or the page of the mini program. */
  link?: string
  /** A path on the image host. */
  imgUrl?: string
  /** The name of a picture. */
  name?: string
  /** The picture's id in WeCom, which expires. */
  mediaid?: string
}
const contentReaders = {
  subMsgType: text<'miniprogram' | 'MALL' | 'OTHER'>, content: asSent<ScriptContent['content']>, title: text, desc: text, link: text, imgUrl: text, name: text,
  mediaid: text,
}
const scriptContent = shape<ScriptContent>({}, contentReaders)

/** One message of a script. */
export interface ScriptPart extends ScriptContent {
  msgType: ScriptPartKind
}
const scriptPart = shape<ScriptPart, ScriptContent>({ msgType: text }, {}, scriptContent)

/** Messages that the merchant has prepared to be sent together. */
export interface Script {
  id: Id
  title: string
  groupNo?: string
  isNotifyUser?: YesNo
  ext: ScriptPart[]
}
export const script = shape<Script>({ id: number, title: text, ext: list(scriptPart) }, { groupNo: text, isNotifyUser: text })

/** A picture, link, product or coupon activity that the merchant has prepared for chats. */
export interface Material {
  id: Id
  msgType: ScriptPartKind
  groupNo?: string
  ext: ScriptContent
}
export const material = shape<Material>({ id: number, msgType: text, ext: scriptContent }, { groupNo: text })

/** A period in which customers can get coupons in the mall. */
export interface CouponActivity {
  id: Id
  name: string
  startTime?: EpochMs
  endTime?: EpochMs
  /** "DISABLED" if it is paused. */
  status?: string
}
export const couponActivity = shape<CouponActivity>({ id: number, name: text }, { startTime: time, endTime: time, status: text })
