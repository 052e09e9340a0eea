import { computed, ref, shallowRef, watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import { getNow } from '@/core/format/clock'
import type { CustomerDetail, CustomerPreview } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

/** Loads a customer's record. Until it has loaded, `customer` contains the data with which the page was opened. */
export function useMemberDetail(opened: CustomerPreview) {
  const isWithdrawn = ref(false)
  const { answer, failure, loading, load } = useLatest(
    async (id: Id) => {
      const weComUserId = metadata.getWxworkInfo('weComUserId')
      const reply = await getCustomerDetail({ id, statusList: 'NORMAL,DELETE_CUSTOMER', ...(weComUserId ? { weComUserId } : {}) })
      isWithdrawn.value = !!answer.value && reply.code === 'AUTHORITY_FAIL'
      return { record: contentOf(reply), at: reply.timestamp }
    },
    { of: ['action', 'asset', 'bill', 'booking', 'contact', 'customer', 'log', 'profile'], shops: findShop },
  )
  const preview = shallowRef(opened)
  function findShop(): Id | undefined {
    return answer.value?.record.shopId ?? preview.value.shopId
  }
  const isOld = ref(false)
  watch(loading, now => {
    if (!now) isOld.value = !!answer.value && !!failure.value
  })
  if (opened.id) void load(opened.id)

  return {
    customer: computed((): CustomerDetail => answer.value?.record ?? { name: '', ...preview.value }),
    /** Time at which the server sent the record. Assets whose validity ended before this time are shown as expired. */
    at: computed(() => answer.value?.at ?? getNow()),
    isWhole: computed(() => !!answer.value),
    /** Whether the record may be out of date, because reloading it has failed. */
    isOld,
    /** Whether the user has lost access to the record since the page was opened, for example because the customer was reassigned. */
    isWithdrawn,
    failure,
    loading,
    reload() {
      isWithdrawn.value = false
      return load(preview.value.id)
    },
    async show(another: CustomerPreview) {
      preview.value = another
      await load(another.id)
    },
  }
}
