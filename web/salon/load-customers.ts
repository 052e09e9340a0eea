import { getCustomerDetail, searchCustomers } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'

async function loadCustomer(id: Id): Promise<Customer> {
  const customer = contentOf(await getCustomerDetail({ id }))
  if (!customer) throw { message: '操作请求失败' }
  return customer
}

/**
 * Loads customers, in the order of the ids. Customers whom the search doesn't find, such as invalid ones and those of other shops, are
 * loaded one by one. Rejects if a customer can't be loaded.
 */
export async function loadCustomers(customerIds: Id[]): Promise<Customer[]> {
  const found = contentOf(await searchCustomers({ customerIds, pageNum: 1, pageSize: customerIds.length, sceneForm: 'memberList' })) ?? []
  return Promise.all(customerIds.map(async id => found.find(each => each.id === id) ?? (await loadCustomer(id))))
}
