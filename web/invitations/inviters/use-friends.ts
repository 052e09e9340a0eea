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

/** Friends who buy most often come first. */
const order = { orderCloums: 'i.PURCHASE_TIMES', orderSorts: 'desc' } as const

interface Options {
  friendsOf: FriendsOf
  tab: FriendTab
  isShown: () => boolean
  onCounts: (counts: FriendCounts) => void
}

/** Loads the friends in one tab. Those who haven't come to the shop are marked as seen when the tab is shown. */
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
