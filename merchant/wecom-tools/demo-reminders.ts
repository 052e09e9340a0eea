/*
 * Fills the salon's reminder table with demo messages that employees should send to customers and
 * to the demo group. A rule is a text followed by its attachments, and its position in `rules`
 * plus one becomes its id. The step groups the salon's contacts by employee, so the contacts have
 * to exist before it runs. Each reminder stores the employee's staff id and the recipient's WeCom
 * id, which the reminder endpoints compare with the request.
 */
import type { Reminder, ReminderAttachment } from '@/wecom-tools/records/reminder'
import type { DemoStep } from '../demo/step'
import { mallItems } from '../config/mall'
import { hour, midnight } from '../salon/time'
import { demoGroup } from './groups'
import { remindersOf } from './reminders'

/** Returns a picture from the merchant's library as an attachment. */
const picture = (name: string, path: string): ReminderAttachment => ({ msgtype: 'image', imgUrl: path, image: { name, media_id: path } })
/** Returns a picture as an attachment of a reminder, as if the author of the rule had uploaded it. */
const ownPicture = (title: string, path: string): ReminderAttachment => ({
  type: 'myself',
  msgtype: 'image',
  mediaid: path,
  image: { title, pic_url: path },
})
const ownLink = (title: string, url: string): ReminderAttachment => ({ type: 'myself', msgtype: 'link', link: { title, url } })
const booking: ReminderAttachment = {
  msgtype: 'link',
  link: { title: '在线预约', desc: '选好门店和时间，到店不用等', page: '/pagesA/reservation/index.html' },
}
const care: ReminderAttachment = {
  msgtype: 'link',
  subMsgType: 'OTHER',
  link: { title: '护理后注意事项', url: 'https://example.com/care' },
}
const bookingCard: ReminderAttachment = {
  msgtype: 'miniprogram',
  default: 'Y',
  miniprogram: { title: '会员中心', pic_media_id: 'site/wechat/flowers.svg', page: '/pagesA/member/index.html' },
}
/**
 * `index` has to be the position of a product with pictures. Otherwise loading this module fails,
 * because `rules` calls the function at once.
 */
const createProductAttachment = (index: number): ReminderAttachment => {
  const { id, name, images } = mallItems[index]!
  return {
    msgtype: 'miniprogram',
    miniprogram: { id, title: name, pic_media_id: images![0], page: `/pagesA/mall/detail/index.html?id=${id}` },
  }
}

/**
 * The order matters: the first two rules go to up to 12 contacts per employee, the others only to
 * the first contact.
 */
const rules: [text: string, ...ReminderAttachment[]][] = [
  ['护理后记得多喝温水、做好防晒。下次到店我给您备一杯热姜茶。'],
  ['您上次的补水护理做完一周了，皮肤感觉怎么样？拍张照片给我看看吧。', picture('护理对比示例.jpg', 'site/wechat/serum.svg')],
  ['本周六上午还有两个空位，需要我帮您留一个吗？', booking],
  ['您常用的面膜今天可以拼团，两位就成团。', createProductAttachment(0)],
  [
    '会员焕肤季开始了，到店做任意面部护理都可以领优惠券。',
    ownPicture('活动海报.jpg', 'site/wechat/flowers.svg'),
    ownLink('活动说明', 'https://example.com/skin'),
  ],
  ['护理后三天内的注意事项发给您，照着做恢复更快。', care],
  ['会员中心可以查看剩余次数和有效期了。', bookingCard],
  ['换季皮肤容易干，这款精华早晚各用一次就好。', createProductAttachment(1)],
  ['生日快乐！这个月哪天过来，都为您备了一份小礼物。', picture('感谢卡.jpg', 'site/wechat/thanks.svg')],
  ['您的疗程还有一个月到期，两周做一次刚好做完，我帮您排一下时间？'],
]
const groupText = '各位会员，本周五晚上八点在群里分享居家护肤，有问题可以提前发给我。'

export const addDemoReminders: DemoStep = (salon, _random, now) => {
  const reminders = remindersOf(salon)
  const contactsOf = salon.contacts.groupBy(({ qyrUserId }) => qyrUserId)

  /** Adds a reminder for an employee to send a rule's message to a contact (`type` "MEMBER") or a group ("GROUP"). */
  function addReminder(userId: number, targetId: string, ruleId: number, type: string, [text, ...attachments]: (typeof rules)[number]) {
    // The content object is new for each reminder, but the attachment objects in it are shared
    // with `rules`.
    const content: Reminder['content'] = { text: { content: text }, attachments }
    // Spreads the reminders over three days, at ten o'clock: rule 3 is due today, rule 1 yesterday
    // and rule 2 the day before.
    reminders.add({ userId, targetId, ruleId, type, sendTime: midnight(now, -(ruleId % 3)) + 10 * hour, content })
  }

  for (const [userId, contacts] of contactsOf) {
    // Contacts that are not linked to a customer get no reminders.
    const linked = contacts.filter(({ qyrCustomerId }) => qyrCustomerId).reverse()
    linked.slice(0, 12).forEach(({ weComCustomerId }, place) => {
      // An end of `undefined` takes all ten rules, so 12 linked contacts lead to 10 + 11 × 2 = 32
      // reminders.
      rules.slice(0, place ? 2 : undefined).forEach((rule, index) => addReminder(userId, weComCustomerId, index + 1, 'MEMBER', rule))
    })
    // Employees without linked contacts get this one too. Its rule id is 11, the first one that
    // `rules` leaves free.
    addReminder(userId, demoGroup.id, rules.length + 1, 'GROUP', [groupText])
  }
}
