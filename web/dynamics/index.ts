import { partOnDemand } from '@/kit/layer/part-on-demand'

export { tabViews } from './customer-tab/views'

/** A customer's to-dos, visits, purchases and bookings, as a tab of the customer's page. */
export const DynamicsTab = partOnDemand(() => import('./customer-tab/dynamics-tab.vue'))
/** A customer's month beside a chat: `<portrait-calendar :customer="customer" />` inside a card. */
export const PortraitCalendar = partOnDemand(() => import('./calendar/portrait-calendar.vue'))
