import { computed, shallowRef, watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import type { CustomerDetail } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/cures/show-failure'
import { whileLoading } from '@/kit/cures/while-loading'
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

/**
 * The customer that a contact is, with the links that go to her. They are read as soon as she is known, so that they are
 * there when they are wanted; whoever wants them earlier waits.
 */
export function useCustomer(customerId: () => Id) {
  let coming: Promise<Prepared> | undefined
  const known = shallowRef<CustomerDetail>()

  function prepare(id: Id) {
    known.value = undefined
    coming = undefined
    if (!(id > 0)) return
    const mine = (coming = Promise.all([readCustomer(id), makeLinks()]).then(([customer, links]) => ({ customer, links })))
    mine.then(({ customer }) => coming === mine && (known.value = customer), () => coming === mine && (coming = undefined))
  }
  watch(customerId, prepare, { immediate: true })

  /** Nothing when it can't be had, of which she is told. */
  async function ready() {
    if (!coming) prepare(customerId())
    return known.value ? coming : coming && showFailure(whileLoading(coming))
  }

  return { customer: computed(() => known.value), ready }
}
