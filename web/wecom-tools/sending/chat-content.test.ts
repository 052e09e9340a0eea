/*
 * Checks the path from a reminder's attachment to the message that WeCom gets: `readReminder`
 * turns the attachment into chat content, and `toChatMessage` turns that into a picture, news or
 * mini program message. The cases cover the different places where attachments keep their fields,
 * and the values that fill in for missing ones.
 */
import { expect, test } from 'vitest'
import type { Environment } from '@/core/environment'
import { provideServices } from '@/core/services'
import type { ReminderAttachment } from '../records/reminder'
import { readReminder } from '../reminders/read-reminder'
import { toChatMessage } from './chat-content'

provideServices({ environment: { sourceUrl: 'https://pictures/' } as Environment })

/**
 * Expected for links without a picture of their own; it must match `linkCover` behind the source
 * address.
 */
const cover = 'https://pictures/v17/wxwork/sidebar_default/link_bg.png'

test.each<[string, ReminderAttachment, object]>([
  [
    'a picture entered by hand',
    { type: 'myself', msgtype: 'image', mediaid: 'm1', image: { pic_url: 'a.png' } },
    { image: { mediaid: 'm1' } },
  ],
  ['a picture with its media id in the older field', { msgtype: 'image', image: { media_id: 'm2' } }, { image: { mediaid: 'm2' } }],
  [
    'a link entered by hand',
    { type: 'myself', msgtype: 'link', link: { url: 'https://a' } },
    { news: { title: '自定义链接', imgUrl: cover, desc: 'https://a', link: 'https://a' } },
  ],
  [
    'a link without a kind is a page of the mini program',
    { msgtype: 'link', link: { title: '预约', page: '/book', imgUrl: 'b.png' } },
    { miniprogram: { appid: 'app', title: '预约', imgUrl: 'https://pictures/b.png', page: '/book' } },
  ],
  [
    'a link with its fields in the attachment',
    { msgtype: 'link', subMsgType: 'MALL', title: '商城', url: 'https://mall' },
    { news: { title: '商城', imgUrl: cover, desc: 'https://mall', link: 'https://mall' } },
  ],
  [
    'a product without a picture',
    { msgtype: 'miniprogram', miniprogram: { id: 9, title: '精华', link: '/goods' } },
    { miniprogram: { appid: 'app', title: '精华', imgUrl: '', page: '/goods' } },
  ],
])('%s', (_, attachment, expected) => {
  // The text of the reminder comes first, followed by the attachment's content.
  const [text, content] = readReminder({ content: { text: { content: '您好' }, attachments: [attachment] } }, () => undefined)
  expect(text).toEqual({ kind: 'text', text: '您好' })
  // `toMatchObject` ignores further fields such as `msgtype`, so the cases list only the part that
  // matters.
  expect(toChatMessage(content!, 'app')).toMatchObject(expected)
})
