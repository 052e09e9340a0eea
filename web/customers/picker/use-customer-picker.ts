import { computed, shallowRef } from 'vue'
import { searchCustomers } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import type { SearchEntrance } from '../search/search-body'

export interface PickFrom {
  /** Lists only customers of this shop. */
  currentShopId?: Id
  searchEntrance?: SearchEntrance
  invitersFirst?: boolean
  onlyInvite?: boolean
  singleSelect?: boolean
  chosen?: readonly Customer[]
}

/**
 * Returns the search for the customers that the picker lists. Without a shop, it finds the customers of all shops if `searchEntrance` is
 * "INVITATION" or "GIFT", and otherwise none.
 */
export function toPickerSearch({ currentShopId, searchEntrance, invitersFirst, onlyInvite }: PickFrom): CustomerSearch {
  // If no shop is set, the id -1 makes the search find no customers.
  const inShop = { shopIds: [currentShopId ?? -1] }
  const place =
    {
      INVITATION: { module: 'INVITATION', ...(currentShopId ? inShop : { isDataAccess: 'N' }) },
      GIFT: currentShopId ? inShop : {},
    }[searchEntrance as string] ?? inShop
  return {
    orderCloums: invitersFirst ? 'IS_INVITOR' : 'name',
    orderSorts: invitersFirst ? 'desc' : 'asc',
    ...place,
    ...(onlyInvite && { isInvitor: 'Y' }),
  }
}

export function useCustomerPicker(from: PickFrom) {
  const chosen = shallowRef<Customer[]>([...(from.chosen ?? [])])
  const isChosen = ({ id }: Customer) => chosen.value.some(each => each.id === id)

  function toggle(customer: Customer) {
    if (from.singleSelect) chosen.value = [customer]
    else if (isChosen(customer)) chosen.value = chosen.value.filter(({ id }) => id !== customer.id)
    else chosen.value = [...chosen.value, customer]
  }

  const list = useRows(page => searchCustomers({ ...toPickerSearch(from), ...page, sceneForm: 'invitation_select' }), { pageSize: 50 })
  return {
    ...list,
    chosen,
    isChosen,
    toggle,
    add: (customer: Customer) => isChosen(customer) || toggle(customer),
    names: computed(() => {
      const some = chosen.value
        .slice(0, 2)
        .map(({ name }) => name)
        .join('、')
      return chosen.value.length > 2 ? `${some}等` : some
    }),
  }
}
