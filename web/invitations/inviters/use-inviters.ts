import { shallowRef, watch, type Ref } from 'vue'
import { getInviters } from '../calls/invitations'
import type { InviterTotals } from '../records/invitation'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { ownCustomersFilter } from '../own-customers'

const order = { orderCloums: 'i.PURCHASE_TIMES,c.LAST_SERVICE_TIME', orderSorts: 'desc' } as const

const noInviters: InviterTotals = {
  inviteNum: 0,
  presentInviteNum: 0,
  importInviteNum: 0,
  friendNum: 0,
  presentFriendNum: 0,
  importFriendNum: 0,
}

/** Loads the inviters of a shop and their `totals`. Advisers and beauticians only get inviters among their own customers. */
export function useInviters(shopId: Ref<Id | undefined>) {
  const totals = shallowRef<InviterTotals>()

  const list = useRows(
    async page => {
      if (!shopId.value) await metadata.get(['shop'])
      const shopIds = shopId.value
      // Without a shop, the server would return the inviters of all shops.
      if (!shopIds) {
        totals.value = noInviters
        return { code: 'SUCCESS', content: [] }
      }
      const reply = await getInviters({ shopIds, ...ownCustomersFilter(), ...order, ...page })
      // Ignores the totals if the user has selected another shop since the request. If there are no inviters, the server may leave out
      // the totals.
      if (reply.code === 'SUCCESS' && shopIds === shopId.value)
        totals.value = reply.content.inviteSumVo ?? (reply.content.items.length ? totals.value : noInviters)
      return { ...reply, content: reply.content?.items }
    },
    { waits: true, of: 'invitation', shops: () => shopId.value },
  )

  watch(
    shopId,
    () => {
      totals.value = undefined
      void list.load()
    },
    { immediate: true },
  )

  return { ...list, totals }
}
