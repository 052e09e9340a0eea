/*
 * Loads a customer and the links together before they are needed, so that an action has to wait
 * less. A changed id starts a new load, and `coming` marks the current one. After a failure it is
 * cleared, so the next `ready` tries again.
 */
import { computed, shallowRef, watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import type { CustomerDetail } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { makeLinks, type Links } from './use-links'

interface Prepared {
  customer: CustomerDetail
  links: Links
}

async function readCustomer(id: Id) {
  const customer = contentOf(await getCustomerDetail({ id, modules: 'propertys' }))
  if (!customer) throw { message: '没有找到该顾客' }
  return customer
}

/** Loads the linked customer of a contact, and the links for messages, in advance. `ready` waits for them. */
export function useCustomer(customerId: () => Id) {
  let coming: Promise<Prepared> | undefined
  const known = shallowRef<CustomerDetail>()

  function prepare(id: Id) {
    known.value = undefined
    coming = undefined
    // Without a positive id nothing is loaded, and `ready` gives `undefined` without showing an
    // error.
    if (!(id > 0)) return
    const mine = (coming = Promise.all([readCustomer(id), makeLinks()]).then(([customer, links]) => ({ customer, links })))
    // The comparison with `coming` keeps a slow answer for the previous customer from replacing
    // the present one. The second handler also keeps a failure that nobody waits for from becoming
    // an unhandled rejection.
    mine.then(({ customer }) => coming === mine && (known.value = customer), () => coming === mine && (coming = undefined))
  }
  watch(customerId, prepare, { immediate: true })

  /** Resolves with `undefined` after an error, which is shown. */
  async function ready() {
    if (!coming) prepare(customerId())
    // A finished load is returned directly, without `whileLoading`.
    return known.value ? coming : coming && showFailure(whileLoading(coming))
  }

  return { customer: computed(() => known.value), ready }
}
