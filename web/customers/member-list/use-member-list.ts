import { computed, reactive, shallowRef } from 'vue'
import { searchCustomers } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import { useRows } from '@/kit/requests/use-rows'
import { toCustomerScope, type QuickChoice } from '../quick-choice'
import { sorts, type CustomerSort } from '../sorts'
import { useMemberListActions } from '../use-member-list-actions'
import { useMemberListState } from '../use-member-list-state'
import type { ListRequest } from '../list-request'
import { getFirstPage, takeFound } from '../open-list'

const sceneForm = 'memberList'

/**
 * Loads the customers of a `ListRequest`, and lets the page show others. `keep` stores the current request, so that the list is the same
 * after the page was reloaded in the browser.
 */
export function useMemberList(first: ListRequest, keep: (request: ListRequest) => void = () => undefined) {
  const state = useMemberListState(first.defaultOpt)
  const request = shallowRef(first)
  const sort = shallowRef<CustomerSort | undefined>(sorts[first.sort ?? -1])
  let firstPage = getFirstPage(first)

  const list = useRows<Customer>(
    async page => {
      const customers = firstPage
      firstPage = undefined
      await state.start()
      if (customers) return customers
      const { userInfo, search } = request.value
      const found = takeFound(request.value)
      if (found) return { code: 'SUCCESS', content: [found], count: 1 }
      if (userInfo) return searchCustomers({ customerIds: [userInfo.id], ...page, sceneForm })
      const scope = state.choice.value && toCustomerScope(state.choice.value)
      return searchCustomers({ ...scope, ...search, ...sort.value?.search, ...page, sceneForm })
    },
    { of: 'customer', shops: () => request.value.userInfo?.shopId ?? state.shopId.value },
  )
  const { rows, total, load } = list
  const actions = useMemberListActions(state, rows, () => total.value ?? 0)

  function show(requested: ListRequest, order?: CustomerSort) {
    request.value = requested
    sort.value = order
    const { userInfo, search, name, defaultOpt } = requested
    keep({ userInfo, search, name, defaultOpt, sort: order && sorts.indexOf(order) })
    return load()
  }

  function choose(choice: QuickChoice) {
    actions.clear()
    state.choose(choice)
    return show({})
  }

  const sortBy = (order: CustomerSort) => show(request.value, order)

  const search = computed(() => request.value.search ?? {})
  return {
    list: reactive(list),
    state,
    actions,
    sort,
    /** Heading of the list. `undefined` if it shows all customers of the chosen shop and employees. */
    name: computed(() => request.value.name),
    showsTags: computed(() => !!search.value.tags?.length),
    /** Whether the list shows customers whose birthday is soon. The server chooses the name of this filter, such as "birthdayWithin". */
    showsBirthdays: computed(() => Object.keys(search.value).some(name => /birth/i.test(name))),
    showsInvalid: computed(() => search.value.invalidCustomer === 'Y' || (!!request.value.userInfo && rows.value[0]?.isInvalid === 'Y')),
    show,
    choose,
    sortBy,
  }
}
