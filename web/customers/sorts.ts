import type { CustomerSearch } from '@/core/records/customer-lists'

export interface CustomerSort {
  text: string
  name: string
  search: Required<Pick<CustomerSearch, 'orderCloums' | 'orderSorts'>>
}

/**
 * The orders that the user can choose for a list of customers. Until then, lists are in the server's order (`sortCustomers` in
 * `merchant/customers/customer-search.ts`).
 */
export const sorts: CustomerSort[] = [
  { text: '上次到店时间从远到近', name: '上次到店', search: { orderCloums: 'LAST_SERVICE_TIME', orderSorts: 'asc' } },
  { text: '上次到店时间从近到远', name: '上次到店', search: { orderCloums: 'LAST_SERVICE_TIME', orderSorts: 'desc' } },
  { text: '现金总额从多到少', name: '现金总额', search: { orderCloums: 'CONSUME_TOTAL', orderSorts: 'desc' } },
  { text: '现金总额从少到多', name: '现金总额', search: { orderCloums: 'CONSUME_TOTAL', orderSorts: 'asc' } },
]
