import { defineAsyncComponent } from 'vue'

/** What other areas use of the customers. Components load when they are first shown. */

/** A search box that hands back a customer. */
export const SearchMember = defineAsyncComponent(() => import('./search/search-member.vue'))
/** The form for a new customer. */
export const RegMember = defineAsyncComponent(() => import('./registration/reg-member.vue'))
/** Customers to choose one or several of, such as who has brought a new one. */
export const CustomerPicker = defineAsyncComponent(() => import('./picker/customer-picker.vue'))
