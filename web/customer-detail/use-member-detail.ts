import { computed, ref, shallowRef, watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import { parseJson } from '@/core/json'
import type { Customer, CustomerDetail } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import type { JournalOpening } from '@/service-logs'

/** A customer as other pages know her, lists by her whole record, pushes by an id, and what they want of her page. */
export type KnownCustomer = Partial<Customer> & JournalOpening & {
  customerId?: Id
  /** The code of the tab to begin with. */
  selectTab?: number
  /** Begins with her archive. */
  fromType?: string
}

/** In an address she stands as JSON text. Without a number that can be hers, her id is 0. */
export function readKnown(given: KnownCustomer | string | undefined): KnownCustomer & { id: Id } {
  const known = typeof given === 'string' ? parseJson<KnownCustomer>(given) : given
  return { ...known, id: Number(known?.customerId || known?.id) || 0 }
}

/** A customer's record, first as the page before had it, then as the server has it now. */
export function useMemberDetail(opened: KnownCustomer & { id: Id }) {
  const { answer, failure, loading, load } = useLatest(async (id: Id) => {
    const weComUserId = metadata.getWxworkInfo('weComUserId')
    const reply = await getCustomerDetail({ id, statusList: 'NORMAL,DELETE_CUSTOMER', ...(weComUserId ? { weComUserId } : {}) })
    return { record: contentOf(reply), at: reply.timestamp }
  }, { of: 'action' })
  const known = shallowRef(opened)
  const hasChanged = ref(false)
  const isOld = ref(false)
  watch(loading, now => now || (isOld.value = !!answer.value && !!failure.value))
  if (opened.id) void load(opened.id)

  return {
    customer: computed((): CustomerDetail => answer.value?.record ?? { name: '', ...known.value }),
    /** When the server had it so: what has expired by then is out of date. */
    at: computed(() => answer.value?.at ?? metadata.getTs()),
    /** Whether all of her record is there. */
    isWhole: computed(() => !!answer.value),
    /** Whether her record may have changed since, but couldn't be had again. */
    isOld,
    failure,
    loading,
    reload: () => load(known.value.id),
    /** Something of hers was saved: the page before hears of it. */
    async changed() {
      hasChanged.value = true
      await load(known.value.id)
      if (failure.value) message.showToast({ title: '已保存，最新资料还没有取到' })
    },
    /** Shows another customer in her place; what was changed of the first stays told. */
    async show(another: KnownCustomer & { id: Id }) {
      known.value = another
      await load(another.id)
    },
    /** What the page before has to know. */
    news: (): Partial<Customer> =>
      hasChanged.value && answer.value && known.value.id === opened.id ? { ...answer.value.record } : {},
  }
}
