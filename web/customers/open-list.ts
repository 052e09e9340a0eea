import { searchCustomers } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import { router } from '@/core/services'
import { defaultPageSize } from '@/kit/requests/use-pages'
import { openCustomer } from '@/salon/open-customer'
import { toCustomerScope, type QuickChoice } from './quick-choice'
import type { ListRequest } from './list-request'

/** The first request of each customer list, sent before its page exists. The key is the `defaultOpt` of the page. */
const firstPages = new WeakMap<QuickChoice, ReturnType<typeof searchCustomers>>()

/**
 * Opens the customer list with the customers of the chosen shop and employees (`choice`) who match `request`. Sends the list's first
 * request at once to save time. Don't pass `sort` or `userInfo`: this first request ignores them.
 */
export function openList(choice: QuickChoice, request: ListRequest) {
  const defaultOpt = { ...choice }
  const first = searchCustomers({
    ...toCustomerScope(choice),
    ...request.search,
    pageNum: 1,
    pageSize: defaultPageSize,
    sceneForm: 'memberList',
  })
  // Prevents an error for an unhandled rejection if the list never uses the response.
  first.catch(() => undefined)
  firstPages.set(defaultOpt, first)
  return router.push({ name: 'memberList', params: { ...request, defaultOpt } })
}

/** Customers whom the search has just found. The list shows them without a request. */
const justFound = new WeakSet<Customer>()
export const markAsFound = ({ userInfo }: ListRequest) => userInfo && justFound.add(userInfo)

/**
 * Returns the customer of a request if the search has just found this customer. Returns each customer only once, because the record may be
 * outdated later.
 */
export const takeFound = ({ userInfo }: ListRequest) => (userInfo && justFound.delete(userInfo) ? userInfo : undefined)

/**
 * Opens the customer list with the result of a search. Pass `router.replace` as `open` if the current page was only opened for the search.
 */
export async function openFound(request: ListRequest, open: typeof router.push | typeof router.replace = router.push) {
  markAsFound(request)
  const isOpen = await open({ name: 'memberList', params: request })
  if (isOpen && request.userInfo) await openCustomer(request.userInfo)
}

/** Returns the response that `openList` has already requested for a list, or `undefined` for lists that were opened otherwise. */
export const getFirstPage = ({ defaultOpt }: ListRequest) => defaultOpt && firstPages.get(defaultOpt)
