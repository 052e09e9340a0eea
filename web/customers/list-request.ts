import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import type { QuickChoice } from './quick-choice'

/** Which customers the list shows. By default, those of the shop and employees that were chosen last. */
export interface ListRequest {
  /** A customer who was found in the search box. The list then contains only this customer. */
  userInfo?: Customer
  /** Filter of the list, from a search or from a figure that the user has tapped on another page. */
  search?: CustomerSearch
  /** Heading of the list: what the customers have in common, or the customer's name if there is only one. */
  name?: string
  /** Shop and employees whose customers are listed, instead of the user's last choice. The other customer pages keep the last choice. */
  defaultOpt?: QuickChoice
  sort?: number
}
