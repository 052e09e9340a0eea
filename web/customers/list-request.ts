import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import type { QuickChoice } from '@/salon/customer-list/quick-choice'

/** The customers that the list shows: by default those of the last chosen shop and employees. */
export interface ListRequest {
  /** A customer found in the search box, who is then the only one in the list. */
  userInfo?: Customer
  /** A search, or the filter of a figure on another page. */
  search?: CustomerSearch
  /** What the customers have in common, or the name of the only one. */
  name?: string
  /** The shop and employees. This choice isn't remembered for the other customer pages. */
  defaultOpt?: QuickChoice
  /** The index of the sort option. */
  sort?: number
}
