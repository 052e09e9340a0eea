import type { MomentMedia, WechatMoment } from '@/core/records/wechat'
import type { EpochMs } from '@/core/wire'
import { createRandom } from '../demo/random'
import type { Salon } from '../salon/salon'
import { firstOf, firstId, Table } from '../salon/table'
import { day, hour } from '../salon/time'
import { showcaseMobile, type Friend } from './friends'

const picture = (imgUrl: string): MomentMedia => ({ type: '2', url: { imgUrl } })
const drawing = (name: string) => picture(`site/wechat/${name}.svg`)
const [sea, flowers, serum] = [drawing('sea'), drawing('flowers'), drawing('serum')]
const video: MomentMedia = { type: '6', url: { videoUrl: 'site/wechat/sea.webm', videoImgUrl: 'site/wechat/sea.svg' } }

const posts: [text: string, media?: MomentMedia[], title?: string][] = [
  ['海边的傍晚[太阳]', [sea]],
  ['周末的花和新面霜', [flowers, serum]],
  ['又是加班的一天[捂脸] 什么时候才能好好做个脸'],
  ['三天两夜，九张照片放不下', [sea, flowers, sea, serum, flowers, sea, flowers, serum, sea]],
  ['浪', [video], '微信小视频'],
  ['', [picture('site/wechat/serum.svg')], '换季护肤的五个误区'],
  ['今年的愿望：早睡、多喝水、少生气。\n一条一条来[加油]'],
]

/** Returns a new table with moments of the last two years: 34 of the showcase customer, and 4 of every third contact. */
export function createMoments(salon: Salon, friends: Table<Friend>, now: EpochMs) {
  const moments = new Table<WechatMoment>(firstId(salon.id))
  const random = createRandom(salon.id + 7)
  const accounts = salon.serviceAccounts
  const posters = new Map(friends.where(({ id }) => id % 3 === 0).map(friend => [friend.wechatId, friend]))
  for (const friend of friends.values()) {
    if (salon.customers.get(friend.customerId!)?.mobile === showcaseMobile) posters.set(friend.wechatId, friend)
  }

  for (const { wechatId, nickName, smallHeadImgUrl, customerId, shopWechatId } of posters.values()) {
    const isShowcase = salon.customers.get(customerId!)?.mobile === showcaseMobile
    const account = accounts.get(shopWechatId)!
    const { name } = firstOf(
      salon.staff.where(each => each.shopId === account.shopId && each.levels.some(({ positionNo }) => positionNo === 'SECOND')),
    )
    const [friend, colleague] = [
      { userWxId: 'wxid_friend', nickName: '小鱼' },
      { userWxId: account.wechatId!, nickName: account.nickName, optUser: { userName: `${account.nickName}(${name})` } },
    ]
    let ago = 3 * hour
    for (let index = 0; index < (isShowcase ? 34 : 4); index++) {
      const [contentDesc, media = [], title = ''] = posts[index % posts.length]!
      const snsCreateTime = now - ago
      const hasReactions = index % 3 === 0
      moments.add({
        userWxId: wechatId,
        userNickName: nickName,
        smallHeadImgUrl,
        snsCreateTime,
        snsContent: { contentDesc, contentObject: { title, mediaList: { media } } },
        likeUserList: hasReactions ? [friend, colleague] : [],
        commentUserList: hasReactions
          ? [
              {
                ...friend,
                commentId: index * 10 + 1,
                content: '好美！在哪里？',
                createTime: snsCreateTime + hour / 2,
                replyCommentId: 0,
                type: 2,
              },
              {
                userWxId: wechatId,
                nickName,
                commentId: index * 10 + 2,
                content: '下次带你去[呲牙]',
                createTime: snsCreateTime + hour,
                replyCommentId: index * 10 + 1,
                type: 2,
              },
              {
                ...colleague,
                commentId: index * 10 + 3,
                content: '注意防晒哦',
                createTime: snsCreateTime + 2 * hour,
                replyCommentId: 0,
                type: 2,
              },
            ]
          : [],
      })
      ago += random.between(2, 42) * day
    }
  }
  return moments
}
