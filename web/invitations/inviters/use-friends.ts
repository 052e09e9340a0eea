import { watch } from 'vue'
import { getInvitedFriends, markFriendsRead } from '../calls/invitations'
import type { FriendCounts } from '../records/invitation'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { ownCustomersFilter } from '../own-customers'
import { friendOrder, type FriendTab } from './friend-tabs'

export type FriendsOf = { customerId: Id } | { shopId: Id }

interface Options {
  friendsOf: FriendsOf
  tab: FriendTab
  isShown: () => boolean
  onCounts: (counts: FriendCounts) => void
}

/**
 * Loads the invited friends in one tab; for advisers and beauticians, only those whom their own customers have invited. Also marks the
 * friends in all tabs as seen when the user sees the tab with friends who haven't come to the shop.
 */
export function useFriends({ friendsOf, tab: { customerStatus }, isShown, onCounts }: Options) {
  const isOfInviter = 'customerId' in friendsOf
  const filter = isOfInviter ? friendsOf : { shopIds: friendsOf.shopId }

  let hasUnseen = false
  function markSeen() {
    if (!hasUnseen || !isShown()) return
    hasUnseen = false
    markFriendsRead(isOfInviter ? friendsOf : { shopsIds: friendsOf.shopId }).catch(() => undefined)
  }
  watch(isShown, markSeen)

  return useRows(
    async page => {
      const reply = await getInvitedFriends({ ...filter, ...ownCustomersFilter(), customerStatus, ...friendOrder, ...page })
      if (reply.code === 'SUCCESS') {
        onCounts(reply.content)
        hasUnseen = customerStatus === 'UN_SERVICE'
        markSeen()
      }
      return { ...reply, content: reply.content?.items }
    },
    { of: 'invitation' },
  )
}
