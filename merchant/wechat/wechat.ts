import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import { perSalon, type Salon } from '../salon/salon'
import { createChats } from './chats'
import { createFriendRequests } from './friend-requests'
import { createFriends } from './friends'
import { createMoments } from './moments'

function createWechat(salon: Salon, now: EpochMs) {
  const friends = createFriends(salon)
  const conversations = createChats(salon, friends, now)
  const requests = createFriendRequests(salon)
  return {
    friends,
    findRecipient({ toWxId, shopWechatId }: { toWxId?: unknown; shopWechatId?: unknown }) {
      const [friend] = friends.where(each => each.wechatId === toWxId && (!shopWechatId || each.shopWechatId === Number(shopWechatId)))
      if (friend) return friend
      throw new Refusal('NOT_FOUND', '该微信联系人已经被删除')
    },
    ...conversations,
    requests,
    eraseContacts(shopWechatId: Id) {
      for (const friend of friends.where(each => each.shopWechatId === shopWechatId)) {
        conversations.eraseChat(friend)
        friends.delete(friend.id)
      }
      for (const { id } of requests.where(each => each.shopWechatId === shopWechatId)) requests.delete(id)
    },
    moments: createMoments(salon, friends, now),
    /** Ids of the WeChat accounts that were signed in on a new phone. WeChat doesn't show them moments for some days. */
    newDevices: new Set<Id>(),
    /** Number of the next messages that don't reach the customer, for tests. */
    failing: { next: 0 },
  }
}

export const wechatOf = perSalon(salon => createWechat(salon, Date.now()))

export const wechatIdsOf = (salon: Salon) =>
  new Map(
    wechatOf(salon)
      .friends.toJSON()
      .flatMap(({ customerId, wechatId }) => (customerId ? [[customerId, wechatId]] : [])),
  )
