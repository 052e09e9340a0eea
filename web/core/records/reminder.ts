import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, ImagePath, YesNo } from '../wire'

/** A picture, link or mini-program card. Older reminders have its data in the field `image`, `link` or `miniprogram`. */
export interface ReminderAttachment {
  /** "myself" if an administrator typed the attachment's data instead of choosing a product. */
  type?: string
  msgtype: 'image' | 'link' | 'miniprogram'
  /** "Y" if the card opens the start page of the mini program. */
  default?: YesNo
  title?: string
  imgUrl?: string
  mediaid?: string
  subMsgType?: 'miniprogram' | 'MALL' | 'OTHER'
  url?: string
  link?: LinkFields | string
  desc?: string
  page?: string
  id?: Id | string
  image?: { title?: string; name?: string; mediaid?: string; media_id?: string; pic_url?: string; imgUrl?: string } | null
  miniprogram?: { title?: string; pic_media_id?: string; id?: Id | string; page?: string; link?: string } | null
}
interface LinkFields {
  title?: string
  url?: string
  link?: string
  desc?: string
  imgUrl?: string
  page?: string
}

export interface Reminder {
  id: Id
  /** "MEMBER" if the messages are for a single contact. All other values are groups. */
  type?: string
  sendTime?: EpochMs
  content: { text?: { content?: string } | null; attachments?: ReminderAttachment[] | null }
}
const reminderContent = shape<Reminder['content']>({}, { text: shape({}, { content: text }), attachments: list(asSent<ReminderAttachment>) })
export const reminder = shape<Reminder>({ id: number, content: reminderContent }, { type: text, sendTime: time })

export interface ReminderTarget {
  receiveTargetId: string
  receiveTargetName: string
  avatar?: ImagePath
  addTime?: EpochMs
}
export interface ReminderDetail extends Pick<Reminder, 'sendTime'> {
  content: Reminder['content']
  weComSopHistoryDetailVos: ReminderTarget[]
}
const reminderTarget = shape<ReminderTarget>({ receiveTargetId: text, receiveTargetName: text }, { avatar: text, addTime: time })
export const reminderDetail = shape<ReminderDetail>(
  { content: reminderContent, weComSopHistoryDetailVos: list(reminderTarget) }, { sendTime: time })
