import { searchCustomers } from '@/core/calls/customers'
import { router } from '@/core/services'
import { convertSearch, type QuickChoice } from '@/salon/customer-list/quick-choice'
import type { ListRequest } from './list-request'

const asked = new WeakMap<QuickChoice, ReturnType<typeof searchCustomers>>()

/** Opens the list of whom a figure has counted. The server answers while the page is being made. */
export function openList(choice: QuickChoice, request: ListRequest) {
  const defaultOpt = { ...choice }
  const first = searchCustomers({ ...convertSearch(choice), ...request.search, pageNum: 1, pageSize: 20, sceneForm: 'memberList' })
  // The page may not come to ask for it.
  first.catch(() => undefined)
  asked.set(defaultOpt, first)
  return router.push({ name: 'memberList', params: { ...request, defaultOpt } })
}

/** The first customers of a list that was opened so. */
export const firstOf = ({ defaultOpt }: ListRequest) => defaultOpt && asked.get(defaultOpt)
