import type { EpochMs, Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'
import { createChats } from './chats'
import { createFriendRequests } from './friend-requests'
import { createFriends } from './friends'
import { createMoments } from './moments'

export type Wechat = ReturnType<typeof create>

function create(salon: Salon, now: EpochMs) {
  const friends = createFriends(salon)
  return {
    friends,
    /** Whom a message is for: the account's friend, or without an account whoever has this WeChat. */
    friendMeant: ({ toWxId, shopWechatId }: { toWxId?: unknown; shopWechatId?: unknown }) =>
      friends.where(each => each.wechatId === toWxId && (!shopWechatId || each.shopWechatId === Number(shopWechatId))).at(0),
    ...createChats(salon, friends, now),
    requests: createFriendRequests(salon),
    moments: createMoments(salon, friends, now),
    /** Accounts on a phone that WeChat doesn't know yet: it keeps the moments from them for some days. */
    newDevices: new Set<Id>(),
    /** So many of the next messages don't reach the customer. */
    failing: { next: 0 },
  }
}

/** WeChat, as a salon's service accounts know it. */
export const wechatOf = perSalon(salon => create(salon, Date.now()))
