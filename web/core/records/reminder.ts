import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

/** A picture, link or mini-program card of a reminder. Older ones have their fields in the record of their kind. */
export interface ReminderAttachment {
  /** "myself" if an administrator has entered it by hand. */
  type?: string
  msgtype: 'image' | 'link' | 'miniprogram'
  /** "Y" for a page of the mini program without a product. */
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

/** Messages that employees are to send to a contact or a group at a certain time. */
export interface Reminder {
  id: Id
  /** "MEMBER" for a contact, anything else for a group. */
  type?: string
  sendTime?: EpochMs
  content: { text?: { content?: string } | null; attachments?: ReminderAttachment[] | null }
}
const reminderContent = shape<Reminder['content']>({}, { text: asSent, attachments: list(asSent<ReminderAttachment>) })
export const reminder = shape<Reminder>({ id: number, content: reminderContent }, { type: text, sendTime: time })

/** A contact or group to which a reminder's messages are to be sent. */
export interface ReminderTarget {
  receiveTargetId: string
  receiveTargetName: string
  avatar?: string
  /** When the employee has added the contact. */
  addTime?: EpochMs
}
export interface ReminderDetail extends Pick<Reminder, 'sendTime'> {
  content: Reminder['content']
  weComSopHistoryDetailVos: ReminderTarget[]
}
const reminderTarget = shape<ReminderTarget>({ receiveTargetId: text, receiveTargetName: text }, { avatar: text, addTime: time })
export const reminderDetail = shape<ReminderDetail>(
  { content: reminderContent, weComSopHistoryDetailVos: list(reminderTarget) }, { sendTime: time })
