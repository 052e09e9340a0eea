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
 * Loads the invited friends in one tab, and passes the numbers for all tabs to `onCounts`. Advisers and beauticians only get friends whom
 * their own customers have invited. If this is the tab with friends who haven't come to the shop, marks the friends in all tabs as seen
 * when rows arrive or, if the tab is hidden at that time, when it is visible again.
 */
export function useFriends({ friendsOf, tab: { customerStatus }, isShown, onCounts }: Options) {
  const isOfInviter = 'customerId' in friendsOf
  const filter = isOfInviter ? friendsOf : { shopIds: friendsOf.shopId }

  /** Whether rows have arrived that the user hasn't seen yet. */
  let hasUnseen = false
  /** Marks all friends as seen if new rows have arrived and are visible. */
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
