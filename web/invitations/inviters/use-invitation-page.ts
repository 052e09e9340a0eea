import { computed, ref, shallowRef, watch } from 'vue'
import { checkNewInvitations } from '@/core/calls/customers'
import { isHeadOffice } from '@/core/metadata/roles'
import { useModel } from '@/core/metadata/use-model'
import type { Customer } from '@/core/records/customer'
import type { InviterRecord } from '../records/invitation'
import type { ParamsOf } from '@/core/router/pages'
import { metadata, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { openCustomer } from '@/salon/open-customer'
import { shopsFor } from '@/salon/shop-bar/start-selection'

/** The shop, tab and layers of the page with inviters and gifts. A push notification can open one of the layers immediately. */
export function useInvitationPage({ shopId: wanted, module, ext, selectTab }: ParamsOf<'invitation'>) {
  const { managerRole, shopId: ownShop, no } = metadata.getMuser()
  const shops = computed(() => (isHeadOffice(managerRole) ? shopsFor(useModel('shop').value, metadata.getShopAssigned()) : []))
  const chosenShop = ref<Id>()
  /** The shop whose inviters are shown; `undefined` if the merchant has no shop, or until the shops have loaded. */
  const shopId = computed({
    get: () =>
      chosenShop.value ?? (isHeadOffice(managerRole) ? (shops.value.find(({ id }) => id === wanted) ?? shops.value[0])?.id : ownShop),
    set: id => (chosenShop.value = id),
  })

  const notice = module === 'INVITOR' ? ext : undefined
  const tab = ref(notice?.type === 'USER_PRESENT_IN' || selectTab === '1' ? 1 : 0)

  /** Whether there are invited friends whom no employee has looked at yet. */
  const hasNewFriends = ref(false)
  watch(
    shopId,
    async id => {
      hasNewFriends.value = false
      if (!id) return
      const reply = await checkNewInvitations({ shopIds: id, userNo: no }).catch(() => undefined)
      if (id === shopId.value) hasNewFriends.value = reply?.code === 'SUCCESS' && reply.content
    },
    { immediate: true },
  )

  const showsFriends = ref(notice?.type === 'CUSTOMER_PRESENT_OUT')
  // Removes the mark for new friends when their list closes, because the user has seen them.
  watch(showsFriends, isOpen => {
    if (!isOpen) hasNewFriends.value = false
  })
  const inviter = shallowRef<{ id: Id; shopId?: Id; hasNews?: boolean }>()
  const showsInviter = ref(false)
  if (notice?.customerId && ['CUSTOMER_INVITE_DETAIL', 'CUSTOMER_PRESENT_SHARE'].includes(notice.type ?? '')) {
    inviter.value = { id: notice.customerId, shopId: notice.customerShopId, hasNews: true }
    showsInviter.value = true
  }
  /** Whether a push notification opened the list of friends or an inviter. Closing these then also closes the page. */
  let leavesOnClose = showsFriends.value || showsInviter.value
  watch([showsFriends, showsInviter], shown => {
    if (!leavesOnClose || shown.some(Boolean)) return
    leavesOnClose = false
    void router.back()
  })

  return {
    canChooseShop: computed(() => shops.value.length > 1),
    shopId,
    tab,
    hasNewFriends,
    showsFriends,
    inviter,
    showsInviter,
    isFromNotice: leavesOnClose,
    openInviter({ customer, customerShopId, isRead }: InviterRecord) {
      inviter.value = { id: customer.id, shopId: customerShopId, hasNews: isRead === 'N' }
      showsInviter.value = true
    },
    openFriend: (customer: Customer) => openCustomer(customer),
  }
}
