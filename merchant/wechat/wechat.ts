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
    /** Finds the contact of an account by WeChat id. Without an account, returns a contact of any account. */
    findRecipient: ({ toWxId, shopWechatId }: { toWxId?: unknown; shopWechatId?: unknown }) =>
      friends.where(each => each.wechatId === toWxId && (!shopWechatId || each.shopWechatId === Number(shopWechatId))).at(0),
    ...createChats(salon, friends, now),
    requests: createFriendRequests(salon),
    moments: createMoments(salon, friends, now),
    /** The ids of accounts that were signed in on a new phone. WeChat doesn't show them moments for some days. */
    newDevices: new Set<Id>(),
    /** How many of the next messages don't reach the customer, for tests. */
    failing: { next: 0 },
  }
}

/** Returns the simulated WeChat of a merchant, with the accounts' contacts, chats and moments. */
export const wechatOf = perSalon(salon => createWechat(salon, Date.now()))
