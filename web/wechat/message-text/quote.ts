import { isRecord, parseJson } from '@/core/json'
import type { QuotedReply } from '@/core/records/wechat'

const hidden = '[暂不支持的消息，可在手机上查看]'

/** Texts for shared content, by WeChat's number for its type: mini programs, articles, and quoted replies. */
const shared: Record<string, (title: string) => string> = {
  33: title => `[小程序]${title}`,
  36: title => `[小程序]${title}`,
  5: title => `[公众号]${title}`,
  57: title => title,
}

const toText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** Returns a text for a quoted message that isn't plain text, such as "[图片]". `undefined` if the message can't be parsed. */
function describeQuoted(content: string) {
  const body = parseJson(content)
  if (!isRecord(body)) return undefined
  const { msg } = body
  if (!isRecord(msg)) return hidden
  if (isRecord(msg.appmsg)) return shared[toText(msg.appmsg.type)]?.(toText(msg.appmsg.title)) ?? hidden
  if (isRecord(msg.location)) return toText(msg.location.poiname)
  return msg.img ? '[图片]' : msg.voicemsg ? '[语音消息]' : hidden
}

/**
 * Returns the text of a reply, and the quoted message with the name of its sender, such as "林：好的" or "林：[图片]". If `content` can't be
 * parsed, both texts are the whole `content`.
 */
export function readQuote(content = ''): { reply: string; quoted: string } {
  const quote = parseJson(content) as QuotedReply | undefined
  if (!isRecord(quote)) return { reply: content, quoted: content }
  const { displayName = '', displayContent, displayTextContent, referMsgType } = quote as QuotedReply
  const shown = displayContent
    ? describeQuoted(displayContent)
    : displayTextContent || (String(referMsgType) === '47' ? '[动画表情]' : hidden)
  return {
    reply: toText(quote.content) || '没收到content消息',
    quoted: shown === undefined ? content : `${displayName}：${shown}`,
  }
}
