import { defineAsyncComponent } from 'vue'

/** What other areas use of the customers. Components load when they are first shown. */
export type { ListRequest } from './list-request'
export type { SearchFor } from './search/search-body'

/** A search box that hands back a customer. */
export const SearchMember = defineAsyncComponent(() => import('./search/search-member.vue'))
/** The layer behind a search icon: box, saved searches, classes and tags. */
export const CustomerSearch = defineAsyncComponent(() => import('./search/customer-search.vue'))
/** The form for a new customer. */
export const RegMember = defineAsyncComponent(() => import('./registration/reg-member.vue'))
/** Customers to choose one or several of, such as who has brought a new one. */
export const CustomerPicker = defineAsyncComponent(() => import('./picker/customer-picker.vue'))
/** A customer as searches show her. */
export const CustomerCard = defineAsyncComponent(() => import('./search/customer-card.vue'))
