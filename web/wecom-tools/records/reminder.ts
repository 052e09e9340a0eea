import { asSent, id, list, optional, shape, text, time, type RecordOf } from '@/core/request/shape'
import { oneOf } from '@/core/request/body'
import type { Id, YesNo } from '@/core/wire'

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

const reminderContent = shape({
  text: optional(shape({ content: optional(text) })),
  attachments: optional(list(asSent<ReminderAttachment>)),
})

export interface Reminder extends RecordOf<typeof reminder> {}
export const reminder = shape({
  id,
  /** "MEMBER" if the messages are for a single contact. All other values are groups. */
  type: optional(text),
  sendTime: optional(time),
  content: reminderContent,
})

export interface ReminderTarget extends RecordOf<typeof reminderTarget> {}
const reminderTarget = shape({
  receiveTargetId: text,
  receiveTargetName: text,
  avatar: optional(text),
  addTime: optional(time),
})

export interface ReminderDetail extends RecordOf<typeof reminderDetail> {}
export const reminderDetail = shape({
  content: reminderContent,
  weComSopHistoryDetailVos: list<ReminderTarget>(reminderTarget),
  sendTime: optional(time),
})

export const sentReminder = shape({ id, status: oneOf('SENDED') })
