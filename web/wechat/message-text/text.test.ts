// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { emojiNames, splitEmoji } from './emoji'
import { toWechatFile } from '../wechat-file'
import { readQuote } from './quote'

beforeEach(() => {
  window.QUORVIA_SETTINGS = { imageHost: 'https://img.example', testImageHost: 'https://test-img.example' }
  provideStandIns({ environment: { sourceUrl: 'https://img.example/' } })
})

test('there are 109 emoji', () => expect(new Set(emojiNames).size).toBe(109))

test.each<[string, (string | { emoji: string })[]]>([
  ['你好[微笑]', ['你好', { emoji: '微笑' }]],
  ['[OK][Emm]', [{ emoji: 'OK' }, { emoji: 'Emm' }]],
  ['[ 微笑] [ok] [不存在]', ['[ 微笑] [ok] [不存在]']],
  ['[[微笑]', ['[[微笑]']],
  ['a[微笑', ['a[微笑']],
  ['<b>1 & 2</b>\n[]', ['<b>1 & 2</b>\n[]']],
  ['', []],
])('%j is shown as %j', (text, parts) =>
  expect(splitEmoji(text)).toEqual(parts.map(part => (typeof part === 'string' ? { text: part } : part))),
)

const app = (appmsg: object) => ({ displayContent: JSON.stringify({ msg: { appmsg } }) })
const other = '[暂不支持的消息，可在手机上查看]'
test.each<[string, object, string]>([
  ['a mini program', app({ type: '33', title: '预约' }), '[小程序]预约'],
  ['an article', app({ type: 5, title: '护肤' }), '[公众号]护肤'],
  ['an answer to an answer', app({ type: 57, title: '好的' }), '好的'],
  ['a file', app({ type: 6, title: 'a.pdf' }), other],
  ['a place', { displayContent: '{"msg":{"location":{"poiname":"徐家汇"}}}' }, '徐家汇'],
  ['a picture', { displayContent: '{"msg":{"img":{}}}' }, '[图片]'],
  ['a voice', { displayContent: '{"msg":{"voicemsg":{}}}' }, '[语音消息]'],
  ['something else', { displayContent: '{}' }, other],
  ['text', { displayTextContent: '在吗' }, '在吗'],
  ['a sticker', { referMsgType: 47 }, '[动画表情]'],
  ['nothing', {}, other],
])('%s is quoted', (_, quote, quoted) =>
  expect(readQuote(JSON.stringify({ content: '嗯', displayName: '林', ...quote }))).toEqual({ reply: '嗯', quoted: `林：${quoted}` }),
)

test('a quote that cannot be read is shown as it came', () => {
  expect(readQuote('{坏')).toEqual({ reply: '{坏', quoted: '{坏' })
  const half = JSON.stringify({ displayContent: '{坏' })
  expect(readQuote(half)).toEqual({ reply: '没收到content消息', quoted: half })
})

test.each([
  ['upload/1/a.png', 'https://img.example/upload/1/a.png'],
  ['http://test-img.example/upload/a.png?x=1', 'https://img.example/upload/a.png?x=1'],
  ['http://wx.example/a/0', 'https://wx.example/a/0'],
  ['javascript:alert(1)', ''],
  ['//evil.example/a.png', ''],
  [undefined, ''],
])('the file %s comes from %s', (address, from) => expect(toWechatFile(address)).toBe(from))
