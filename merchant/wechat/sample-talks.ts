import type { ChatMessage, QuotedReply } from '@/core/records/wechat'
import { minute } from '../salon/time'

/** A line of a talk: who says it, how long after the line before, and what it is if it isn't text. */
export interface Line extends Partial<Pick<ChatMessage, 'msgType' | 'msgDuration' | 'isSend' | 'isRevok'>> {
  by: 'her' | 'us'
  content: string
  after?: number
}

const her = (content: string, more: Partial<Line> = {}): Line => ({ by: 'her', content, ...more })
const us = (content: string, more: Partial<Line> = {}): Line => ({ by: 'us', content, ...more })
const quote = (reply: QuotedReply) => ({ msgType: 'QUOTE_MSG', content: JSON.stringify(reply) })
const days = (count: number) => ({ after: count * 24 * 60 * minute })

/** What customers and staff write to each other on other days. */
export const talks: Line[][] = [
  [us('您好，明天下午三点的护理给您留好了'), her('好的，谢谢[玫瑰]')],
  [her('请问周六还有空位吗？'), us('周六上午十点和下午四点都可以'), her('那就四点吧')],
  [us('今天做完补水，晚上记得少用功能性的产品哦'), her('收到[OK]'), her('脸真的亮了很多'), us('那太好了，两周后再来巩固一次')],
  [her('我可能要晚到十分钟，堵车了[捂脸]'), us('没关系，路上注意安全')],
  [her('上次那瓶精华用完了'), her('site/wechat/serum.svg', { msgType: 'IMAGE' }), us('店里还有，您下次来给您带上')],
  [us('生日快乐！送您一次眼部护理，本月都可以用[蛋糕]'), her('哇，太贴心了'), her('谢谢你们')],
  [her('site/sound.wav', { msgType: 'VOICE', msgDuration: 2300 }), us('好的，我帮您查一下剩余次数')],
]

/** One of everything, over three pages. */
export const everything: Line[] = [
  her('我通过了你的朋友验证请求，现在我们可以开始聊天了'),
  us('清扬姐您好，我是您的美容师，有任何护理上的问题都可以在这里问我[微笑]'),
  her('好的，以后预约直接在这里说方便多了', { after: 3 * minute }),
  us('周三的肩颈护理给您约在下午两点，可以吗？', days(20)),
  her('可以', { after: 4 * minute }),
  her('对了，精油能换成无香的吗？上次有点过敏，回去以后脖子红了一片，过了两天才消下去'),
  us('已经给您备注了，以后都用无香基底油，做之前也会先在手腕上试一下'),
  her('太好了[爱心][爱心]'),
  her('[动画表情]', { msgType: 'UNKNOWN_MSG', content: '收到一条暂不支持的消息，请在手机上查看', ...days(6) }),
  her('语音通话 03:12', { msgType: 'VOIP_MSG', after: 2 * minute }),
  us('刚才电话里说的护理价目我整理一下发给您', { after: 5 * minute }),
  us('site/wechat/flowers.svg', { msgType: 'IMAGE' }),
  her('花好美！', { after: 8 * minute }),
  her('', quote({ content: '这是店里的吗', displayName: '苏晚晴', displayContent: JSON.stringify({ msg: { img: {} } }), referMsgType: '3' })),
  us('是的，今天刚到的'),
  her('site/wechat/thanks.svg', { msgType: 'GIF' }),
  her('向你转账 ¥200.00，请在手机上确认收款', { msgType: 'TRANSFER', ...days(5) }),
  us('清扬姐，款项请到店里前台付哦，客服号不能代收[抱拳]', { after: 6 * minute }),
  her('哈哈好的，那发个红包给大家喝奶茶'),
  her('收到红包，请在手机上查看', { msgType: 'RED_ENVELOPE' }),
  us('发错了发错了', { isRevok: 'Y', ...days(3) }),
  us('您的提拉护理还剩 5 次，建议这周或下周来做第三次，效果会更稳定'),
  her('site/sound.wav', { msgType: 'VOICE', msgDuration: 8000, after: 9 * minute }),
  her('', { msgType: 'VOICE', msgDuration: 3499 }),
  us('好的，周六下午有空位，要帮您留吗？', { after: 2 * minute }),
  her('', quote({ content: '那就三点吧', displayName: '苏晚晴', displayTextContent: '好的，周六下午有空位，要帮您留吗？', referMsgType: '1' })),
  us('好的，周六 15:00 给您留好了', { after: minute }),
  her('site/wechat/serum.svg', { msgType: 'IMAGE', ...days(1) }),
  her('这瓶精华护理完能接着用吗？<b>50%</b>浓度的'),
]

const answers: [about: RegExp, texts: string[]][] = [
  [/\?|？|吗|吧/, ['可以的', '好呀，就这样定吧[OK]', '我看一下日程，晚点回你']],
  [/点|周|明天|今天|预约/, ['好的，我准时到', '收到，谢谢提醒']],
  [/券|礼|送/, ['哇，谢谢！[爱心]', '太好了，下次用上']],
]
const others = ['好的', '嗯嗯，知道了', '谢谢你[玫瑰]', '[呲牙]', '原来是这样']

/** What a customer says to that; the count makes her say something else the next time. */
export function answerTo({ msgType, content = '' }: Partial<ChatMessage>, count: number): string[] {
  if (msgType === 'IMAGE') return ['好看！[强]']
  const texts = answers.find(([about]) => about.test(content))?.[1] ?? others
  const first = texts[count % texts.length]
  return count % 3 === 1 ? [first, '对了，停车方便吗？'] : [first]
}
