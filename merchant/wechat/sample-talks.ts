import type { ChatMessage, QuotedReply } from '@/core/records/wechat'
import { day, minute } from '../salon/time'

/** `after` is the time in milliseconds since the previous message. */
export interface Line extends Partial<Pick<ChatMessage, 'msgType' | 'msgDuration' | 'isSend' | 'isRevok'>> {
  by: 'customer' | 'staff'
  content: string
  after?: number
}

const customer = (content: string, more: Partial<Line> = {}): Line => ({ by: 'customer', content, ...more })
const staff = (content: string, more: Partial<Line> = {}): Line => ({ by: 'staff', content, ...more })
const quote = (reply: QuotedReply) => ({ msgType: 'QUOTE_MSG', content: JSON.stringify(reply) })
const days = (count: number) => ({ after: count * day })

/** Short conversations that can take place on any day. */
export const sampleTalks: Line[][] = [
  [customer('请问周六还有空位吗？'), staff('周六上午十点和下午四点都可以'), customer('我看下安排，晚点告诉你[OK]')],
  [staff('您好，换季容易干，晚上可以多涂一层面霜'), customer('好的，谢谢提醒[玫瑰]')],
  [customer('上次那瓶精华用完了'), customer('site/wechat/serum.svg', { msgType: 'IMAGE' }), staff('店里还有，您下次来给您带上')],
  [customer('想带朋友一起来体验，可以吗？'), staff('当然可以，提前一天告诉我，给你们安排相邻的床位'), customer('太好了')],
  [customer('site/sound.wav', { msgType: 'VOICE', msgDuration: 2300 }), staff('好的，我帮您查一下剩余次数')],
  [customer('店里附近好停车吗？'), staff('商场地下车库可以停，到店后给您两小时停车券')],
]

export const visitTalks: Record<'face' | 'body', Line[][]> = {
  face: [
    [staff('今晚先别用功效型护肤品哦'), customer('收到[OK]'), customer('脸真的亮了很多'), staff('那太好了，下次再来巩固一下')],
    [staff('今天感觉怎么样？脸有没有不舒服？'), customer('没有，很舒服，做到一半都睡着了[捂脸]')],
    [customer('做完要敷面膜吗？'), staff('今晚不用，明天开始隔天一次就好'), customer('好的，谢谢')],
  ],
  body: [
    [staff('今天按完记得多喝温水，晚上别吹空调'), customer('收到，肩膀轻松多了[强]')],
    [customer('肩膀有点酸，正常吗？'), staff('正常的，今晚热敷十分钟，明天就好了'), customer('好的，谢谢')],
  ],
}

/** A conversation that fills three pages and contains every kind of message. */
export const showcaseTalk: Line[] = [
  customer('我通过了你的朋友验证请求，现在我们可以开始聊天了'),
  staff('清扬姐您好，我是您的美容师，有任何护理上的问题都可以在这里问我[微笑]'),
  customer('好的，以后预约直接在这里说方便多了', { after: 3 * minute }),
  staff('周三的肩颈护理给您约在下午两点，可以吗？', days(20)),
  customer('可以', { after: 4 * minute }),
  customer('对了，按摩油能换成没有香味的吗？上次有点过敏，回去以后脖子红了一片，过了两天才消下去'),
  staff('已经给您备注了，以后都用无香的基础油，做之前也会先在手腕上试一下'),
  customer('太好了[爱心][爱心]'),
  customer('[动画表情]', { msgType: 'UNKNOWN_MSG', content: '收到一条暂不支持的消息，请在手机上查看', ...days(6) }),
  customer('语音通话 03:12', { msgType: 'VOIP_MSG', after: 2 * minute }),
  staff('刚才电话里跟您说的花到了，拍给您看看', { after: 5 * minute }),
  staff('site/wechat/flowers.svg', { msgType: 'IMAGE' }),
  customer('花好美！', { after: 8 * minute }),
  customer(
    '',
    quote({ content: '这是店里的吗', displayName: '苏晚晴', displayContent: JSON.stringify({ msg: { img: {} } }), referMsgType: '3' }),
  ),
  staff('是的，今天刚到的'),
  customer('site/wechat/thanks.svg', { msgType: 'GIF' }),
  customer('向你转账 ¥200.00，请在手机上确认收款', { msgType: 'TRANSFER', ...days(5) }),
  staff('清扬姐，麻烦您到店在前台付哦，这个号不能收款[抱拳]', { after: 6 * minute }),
  customer('哈哈好的，那发个红包给大家喝奶茶'),
  customer('收到红包，请在手机上查看', { msgType: 'RED_ENVELOPE' }),
  staff('发错了发错了', { isRevok: 'Y', ...days(3) }),
  staff('您的提拉护理还剩8次，建议这周或下周来做第三次，效果会更稳定'),
  customer('site/sound.wav', { msgType: 'VOICE', msgDuration: 8000, after: 9 * minute }),
  customer('', { msgType: 'VOICE', msgDuration: 3499 }),
  staff('好的，周六下午有空位，要帮您留吗？', { after: 2 * minute }),
  customer(
    '',
    quote({
      content: '我先看看周末有没有空',
      displayName: '苏晚晴',
      displayTextContent: '好的，周六下午有空位，要帮您留吗？',
      referMsgType: '1',
    }),
  ),
  staff('好的，您定好时间告诉我，我来预约', { after: minute }),
  customer('site/wechat/serum.svg', { msgType: 'IMAGE', ...days(1) }),
  customer('这瓶精华护理完能接着用吗？上面写的是5%烟酰胺'),
]

const answers: [about: RegExp, texts: string[]][] = [
  [/生日快乐|节日快乐/, ['谢谢！有你们记得真开心[爱心]', '谢谢祝福[玫瑰]']],
  [/优惠券|礼|送您/, ['哇，谢谢！[爱心]', '太好了，下次用上']],
  [/预约|几点|[一二三四五六七八九十\d]点|\d:\d\d/, ['好的，我准时到', '好呀，就这样定吧[OK]']],
  [/感觉|怎么样|如何/, ['挺好的，比之前水润多了', '还不错，没有不舒服']],
  [/[?？]|吗/, ['可以的', '我看下时间，晚点回你']],
  [/请|记得|提醒|注意/, ['好的，谢谢提醒', '收到，谢谢提醒']],
]
const otherAnswers = ['好的', '嗯嗯，知道了', '谢谢你[玫瑰]', '[呲牙]', '原来是这样']

/** Returns what a simulated customer answers to a message. `count` is the number of messages in the chat and varies the answer. */
export function createAnswers({ msgType, content = '' }: Partial<ChatMessage>, count: number): string[] {
  if (msgType === 'IMAGE') return ['好看！[强]']
  const texts = answers.find(([about]) => about.test(content))?.[1] ?? otherAnswers
  const first = texts[count % texts.length]!
  return count % 3 === 1 ? [first, '对了，停车方便吗？'] : [first]
}
