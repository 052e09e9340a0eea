import { defineAsyncComponent } from 'vue'

// Components for other areas. They load when they are first shown.

/** A search box that returns a customer. */
export const SearchMember = defineAsyncComponent(() => import('./search/search-member.vue'))
/** The form for a new customer. */
export const RegMember = defineAsyncComponent(() => import('./registration/reg-member.vue'))
/** A list to choose one or several customers from, such as the inviter of a new one. */
export const CustomerPicker = defineAsyncComponent(() => import('./picker/customer-picker.vue'))
