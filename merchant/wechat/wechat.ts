import type { EpochMs, Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'
import { createChats } from './chats'
import { createFriendRequests } from './friend-requests'
import { createFriends } from './friends'
import { createMoments } from './moments'

function createWechat(salon: Salon, now: EpochMs) {
  const friends = createFriends(salon)
  return {
    friends,
    /** Finds the recipient of a message: a contact of this account or, without an account, any contact with this WeChat id. */
    findRecipient: ({ toWxId, shopWechatId }: { toWxId?: unknown; shopWechatId?: unknown }) =>
      friends.where(each => each.wechatId === toWxId && (!shopWechatId || each.shopWechatId === Number(shopWechatId))).at(0),
    ...createChats(salon, friends, now),
    requests: createFriendRequests(salon),
    moments: createMoments(salon, friends, now),
    /** Accounts that were signed in on a new phone. WeChat hides moments from them for some days. */
    newDevices: new Set<Id>(),
    /** The number of next messages that fail to reach the customer, for tests. */
    failing: { next: 0 },
  }
}

/** The WeChat data of a salon's service accounts. */
export const wechatOf = perSalon(salon => createWechat(salon, Date.now()))
