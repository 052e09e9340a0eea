import { defineAsyncComponent } from 'vue'
import { layerOnDemand } from '@/kit/layer/layer-on-demand'

export type { ListRequest } from './list-request'
export { toCustomerScope, type QuickChoice } from './quick-choice'
export { sorts, type CustomerSort } from './sorts'
export { useMemberListActions } from './use-member-list-actions'
export { useMemberListState } from './use-member-list-state'

export const CustomerTabs = defineAsyncComponent(() => import('./customer-tabs.vue'))
export const CustomerFrame = defineAsyncComponent(() => import('./customer-frame.vue'))
export const BatchChange = layerOnDemand(() => import('./member-list/batch-change.vue'))

export const SearchMember = defineAsyncComponent(() => import('./search/search-member.vue'))
export const RegMember = defineAsyncComponent(() => import('./registration/reg-member.vue'))
export const RegistrationForm = defineAsyncComponent(() => import('./registration/registration-form.vue'))
export const CustomerPicker = defineAsyncComponent(() => import('./picker/customer-picker.vue'))
