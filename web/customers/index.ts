import { defineAsyncComponent } from 'vue'
import { layerOnDemand } from '@/kit/layer/layer-on-demand'

export type { ListRequest } from './list-request'

/** Frame of a page with customers: search, choice of shop and employees, and the "…" menu. */
export const CustomerFrame = defineAsyncComponent(() => import('./customer-frame.vue'))
/** Runs a batch operation for the selected customers, after asking for details such as the tags to set. */
export const BatchChange = layerOnDemand(() => import('./member-list/batch-change.vue'))

/** Search box for customers. Emits the customer that the user chooses. */
export const SearchMember = defineAsyncComponent(() => import('./search/search-member.vue'))
/** Full-screen form for a new customer. */
export const RegMember = defineAsyncComponent(() => import('./registration/reg-member.vue'))
/** Form for a new customer, to be placed in a page. */
export const RegistrationForm = defineAsyncComponent(() => import('./registration/registration-form.vue'))
/** Full-screen list from which the user chooses one or several customers. */
export const CustomerPicker = defineAsyncComponent(() => import('./picker/customer-picker.vue'))
