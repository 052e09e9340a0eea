import { defineAsyncComponent } from 'vue'

/** What other areas use of the customers. Components load when they are first shown. */
export type { ListRequest } from './list-request'
export type { SearchFor } from './search/search-body'

/** A search box that hands back a customer. */
export const SearchMember = defineAsyncComponent(() => import('./search/search-member.vue'))
/** The layer behind a search icon: box, saved searches, classes and tags. */
export const CustomerSearch = defineAsyncComponent(() => import('./search/customer-search.vue'))
