import { computed, shallowRef, watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import type { CustomerDetail } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { createLinks, type Links } from './message-links'

interface Prepared {
  customer: CustomerDetail
  links: Links
}

async function loadCustomer(id: Id) {
  const customer = contentOf(await getCustomerDetail({ id, modules: 'propertys' }))
  if (!customer) throw { message: '没有找到该顾客' }
  return customer
}

/** Loads the customer who is linked to a chat's contact, and the links for messages. `ready` waits for them. */
export function useLinkedCustomer(customerId: () => Id) {
  let loading: Promise<Prepared> | undefined
  const loaded = shallowRef<CustomerDetail>()

  /** Starts loading the customer and the links for messages. Shows no errors: `ready` tries again and shows them. */
  function startLoading(id: Id) {
    loaded.value = undefined
    loading = undefined
    if (!(id > 0)) return
    const current = (loading = Promise.all([loadCustomer(id), createLinks()]).then(([customer, links]) => ({ customer, links })))
    current.then(
      ({ customer }) => {
        if (loading === current) loaded.value = customer
      },
      () => {
        if (loading === current) loading = undefined
      },
    )
  }
  watch(customerId, startLoading, { immediate: true })

  /**
   * Resolves with the customer and the links for messages when they have loaded. Resolves with `undefined` if no customer is linked, or if
   * loading fails, which also shows an error.
   */
  async function ready() {
    if (!loading) startLoading(customerId())
    return loaded.value ? loading : loading && showFailure(whileLoading(loading))
  }

  return { customer: computed(() => loaded.value), ready }
}
