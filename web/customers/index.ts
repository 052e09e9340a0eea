import { defineAsyncComponent } from 'vue'
import { layerOnDemand } from '@/kit/layer/layer-on-demand'

export type { ListRequest } from './list-request'

// Components for other areas. They load when they are first shown.

/** The frame of a page with customers: the search, the chosen shop and employees, and the "…" menu. */
export const CustomerFrame = defineAsyncComponent(() => import('./customer-frame.vue'))
/** Asks for what a batch operation needs, and carries it out for the selected customers. */
export const BatchChange = layerOnDemand(() => import('./member-list/batch-change.vue'))

/** A search box that returns a customer. */
export const SearchMember = defineAsyncComponent(() => import('./search/search-member.vue'))
/** The form for a new customer, over the page. */
export const RegMember = defineAsyncComponent(() => import('./registration/reg-member.vue'))
/** The same form as the content of a page. */
export const RegistrationForm = defineAsyncComponent(() => import('./registration/registration-form.vue'))
/** A list to choose one or several customers from, such as the inviter of a new one. */
export const CustomerPicker = defineAsyncComponent(() => import('./picker/customer-picker.vue'))
