import { layerOnDemand } from '@/kit/layer/layer-on-demand'

export type { Gift } from './coupon-gifts/gift'
export { useGift } from './coupon-gifts/use-gift'
export type { Batch } from './todos/todo-creation'

export const TodoPanel = layerOnDemand(() => import('./todos/todo-panel.vue'))
export const EventDetail = layerOnDemand(() => import('./events/event-detail.vue'))
export const ReviewDetail = layerOnDemand(() => import('./reviews/review-detail.vue'))
export const ConsultationDetail = layerOnDemand(() => import('./consultations/consultation-detail.vue'))
export const CouponSelector = layerOnDemand(() => import('./coupon-gifts/coupon-selector.vue'))

/** Only used in the gallery. */
export const RemarkHistoryPicker = layerOnDemand(() => import('./todos/remark-history-picker.vue'))
