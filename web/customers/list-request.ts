import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import type { QuickChoice } from '@/salon/customer-list/quick-choice'

/** What the customer list is asked to show. Without any it shows those of the choice that was made last. */
export interface ListRequest {
  /** One customer, found in the search: she alone is shown. */
  userInfo?: Customer
  /** A search of the searcher, or the customers that a figure of another page has counted. */
  search?: CustomerSearch
  /** What those customers have in common, or who it is. */
  name?: string
  /** Whose customers, for the page's head; it is not remembered for the other customer pages. */
  defaultOpt?: QuickChoice
}
