import type { MallItem } from '@/core/records/items'
import type { Reminder, ReminderAttachment } from '../records/reminder'
import { linkCover, type ChatContent } from '../sending/chat-content'

const unnamedPicture = '--.jpg'

function readCustomAttachment({ msgtype, image, link, mediaid }: ReminderAttachment): ChatContent | undefined {
  if (msgtype === 'image') return { kind: 'picture', name: image?.title || unnamedPicture, picture: image?.pic_url, mediaId: mediaid }
  if (msgtype !== 'link' || !link || typeof link === 'string') return undefined
  const { title, url = '', desc, imgUrl } = link
  return { kind: 'link', title: title || '自定义链接', description: desc || url, picture: imgUrl, cover: linkCover, address: url }
}

function readLink(attachment: ReminderAttachment): ChatContent {
  const subMsgType = attachment.subMsgType || 'miniprogram'
  const fields = typeof attachment.link === 'object' ? attachment.link : { ...attachment, link: attachment.link }
  const { title, url = '', link, desc, imgUrl: picture, page } = fields
  const isMall = subMsgType === 'MALL' || subMsgType === 'miniprogram'
  const card = { title: title || url, description: desc || url, picture, cover: linkCover, isMall }
  return subMsgType === 'miniprogram'
    ? { kind: 'page', page: page || link || '', ...card }
    : { kind: 'link', address: link || url, ...card }
}

function readMiniProgram(attachment: ReminderAttachment, findProduct: (id: unknown) => MallItem | undefined): ChatContent {
  const { miniprogram, imgUrl, default: isPlain } = attachment
  const link = typeof attachment.link === 'string' ? attachment.link : undefined
  const fields = miniprogram ?? { page: attachment.page, link }
  const card = { title: miniprogram?.title ?? '', picture: imgUrl || miniprogram?.pic_media_id, page: fields.page || fields.link || '' }
  return isPlain === 'Y' ? { kind: 'page', ...card } : { kind: 'product', product: findProduct(miniprogram?.id), ...card }
}

/** Converts an attachment to a message. Attachments of an unknown kind count as pictures, unless they were entered by hand. */
function readAttachment(attachment: ReminderAttachment, findProduct: (id: unknown) => MallItem | undefined): ChatContent | undefined {
  const { type, msgtype, title, imgUrl, mediaid, image } = attachment
  if (type === 'myself') return readCustomAttachment(attachment)
  if (msgtype === 'link') return readLink(attachment)
  if (msgtype === 'miniprogram') return readMiniProgram(attachment, findProduct)
  return {
    kind: 'picture',
    name: title || image?.name || image?.title || unnamedPicture,
    picture: imgUrl || image?.imgUrl || image?.pic_url,
    mediaId: mediaid || image?.mediaid || image?.media_id,
  }
}

export function readReminder(
  { content: { text, attachments } }: Pick<Reminder, 'content'>,
  findProduct: (id: unknown) => MallItem | undefined,
) {
  const messages: (ChatContent | undefined)[] = (attachments ?? []).map(attachment => readAttachment(attachment, findProduct))
  if (text?.content) messages.unshift({ kind: 'text', text: text.content })
  return messages.filter(message => message !== undefined)
}
