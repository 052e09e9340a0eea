import { computed, reactive, shallowRef } from 'vue'
import { searchCustomers } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import { router } from '@/core/services'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/cures/use-rows'
import { convertSearch, type QuickChoice } from '@/salon/customer-list/quick-choice'
import type { CustomerSort } from '@/salon/customer-list/sorts'
import { useMemberListActions } from '@/salon/customer-list/use-member-list-actions'
import { useMemberListState } from '@/salon/customer-list/use-member-list-state'
import type { ListRequest } from '../list-request'
import { firstOf } from '../open-list'

const sceneForm = 'memberList'

/** The customers of whom the page was asked to show, a page at a time, and what she does with the list. */
export function useMemberList(first: ListRequest) {
  const state = useMemberListState(first.defaultOpt)
  const request = shallowRef(first)
  const sort = shallowRef<CustomerSort>()
  /** Somebody found in the search is shown as she was found; after that the server is asked how she is now. */
  let shown: Customer | undefined
  let ahead = firstOf(first)

  const list = useRows<Customer>(async page => {
    const customers = ahead
    ahead = undefined
    await state.start()
    if (customers) return customers
    const { userInfo, search } = request.value
    if (userInfo && userInfo !== shown) {
      shown = userInfo
      return { code: 'SUCCESS', content: [userInfo], count: 1 }
    }
    if (userInfo) return searchCustomers({ customerIds: [userInfo.id], ...page, sceneForm })
    const scope = state.choice.value && convertSearch(state.choice.value)
    return searchCustomers({ ...scope, ...search, ...sort.value?.search, ...page, sceneForm })
  })
  const { rows, total, reload } = list
  const actions = useMemberListActions(state, rows, () => total.value ?? 0)

  /** Answers another question, in the server's own order. */
  function show(now: ListRequest) {
    request.value = now
    sort.value = undefined
    return reload()
  }

  function choose(choice: QuickChoice) {
    state.choose(choice)
    return show({})
  }

  function sortBy(now: CustomerSort) {
    sort.value = now
    return reload()
  }

  /** Her row follows what was changed on her page; the list stays as it is. */
  async function open(customer: Customer) {
    if (!router.hasPage('memberDetail')) return
    const changed = await router.ask('memberDetail', { customerMessage: customer })
    // The list may have been read again meanwhile.
    const row = rows.value.find(({ id }) => id === customer.id)
    if (row && changed) Object.assign(row, changed)
  }

  /** Asks anew for some customers who are listed already. */
  async function renew(customerIds: Id[]) {
    const reply = await searchCustomers({ customerIds, pageNum: 1, pageSize: customerIds.length, sceneForm }).catch(() => undefined)
    const found = new Map(reply?.content?.map(customer => [customer.id, customer]))
    for (const row of rows.value) Object.assign(row, found.get(row.id))
  }

  const search = computed(() => request.value.search ?? {})
  return {
    list: reactive(list),
    state,
    actions,
    sort,
    /** What those on show have in common; nothing when they are all of her choice. */
    name: computed(() => request.value.name),
    /** Rows tell their tags when it was tags that were searched for. */
    showsTags: computed(() => !!search.value.tags?.length),
    showsInvalid: computed(() => search.value.invalidCustomer === 'Y'),
    show,
    choose,
    sortBy,
    reload,
    open,
    renew,
  }
}
