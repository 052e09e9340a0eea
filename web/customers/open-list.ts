import { searchCustomers } from '@/core/calls/customers'
import { router } from '@/core/services'
import { convertSearch, type QuickChoice } from '@/salon/customer-list/quick-choice'
import type { ListRequest } from './list-request'

/** The requests that were sent before their page was created, by the choice it was opened with. */
const firstPages = new WeakMap<QuickChoice, ReturnType<typeof searchCustomers>>()

/** Opens the list of the customers that a figure has counted. It requests them at once, while the page is being created. */
export function openList(choice: QuickChoice, request: ListRequest) {
  const defaultOpt = { ...choice }
  const first = searchCustomers({ ...convertSearch(choice), ...request.search, pageNum: 1, pageSize: 20, sceneForm: 'memberList' })
  // The page may never use it.
  first.catch(() => undefined)
  firstPages.set(defaultOpt, first)
  return router.push({ name: 'memberList', params: { ...request, defaultOpt } })
}

/** Returns the request for the first page of a list that was opened by `openList`. */
export const takeFirstPage = ({ defaultOpt }: ListRequest) => defaultOpt && firstPages.get(defaultOpt)
