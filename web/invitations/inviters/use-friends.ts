import { getInvitedFriends, markFriendsRead, type FriendQuery } from '../calls/invitations'
import type { FriendCounts } from '../records/invitation'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { ownCustomersFilter } from '../own-customers'

export type FriendsOf = { customerId: Id } | { shopId: Id }

export interface FriendTab {
  label: string
  count: keyof FriendCounts
  customerStatus?: FriendQuery['customerStatus']
}
export const friendTabs: FriendTab[] = [
  { label: '好友总数', count: 'inviteCount' },
  { label: '未到店', count: 'unServiceCount', customerStatus: 'UN_SERVICE' },
  { label: '未转化', count: 'unConvertCount', customerStatus: 'UN_CONVERT' },
  { label: '已转化', count: 'convertCount', customerStatus: 'CONVERT' },
]

/** Sort order: friends who buy most often come first. */
const order = { orderCloums: 'i.PURCHASE_TIMES', orderSorts: 'desc' } as const

interface Options {
  friendsOf: FriendsOf
  tab: FriendTab
  isShown: () => boolean
  onCounts: (counts: FriendCounts) => void
}

/**
 * Loads the invited friends in one tab, and passes the numbers for all tabs to `onCounts`. Friends who haven't come to the shop are
 * marked as seen if their tab is visible.
 */
export function useFriends({ friendsOf, tab: { customerStatus }, isShown, onCounts }: Options) {
  const isOfInviter = 'customerId' in friendsOf
  const filter = isOfInviter ? friendsOf : { shopIds: friendsOf.shopId }

  return useRows(
    async page => {
      const reply = await getInvitedFriends({ ...filter, ...ownCustomersFilter(), customerStatus, ...order, ...page })
      if (reply.code === 'SUCCESS') {
        onCounts(reply.content)
        if (customerStatus === 'UN_SERVICE' && isShown()) {
          markFriendsRead(isOfInviter ? friendsOf : { shopsIds: friendsOf.shopId }).catch(() => undefined)
        }
      }
      return { ...reply, content: reply.content?.items }
    },
    { of: 'invitation' },
  )
}
