import { layerOnDemand } from '@/kit/layer/layer-on-demand'

export { listGiftedCoupons, type Gift } from './coupons/gift'
export type { Batch } from './todos/use-new-todo'

export const TodoPanel = layerOnDemand(() => import('./todos/todo-panel.vue'))
export const EventDetail = layerOnDemand(() => import('./events/event-detail.vue'))
export const ReviewDetail = layerOnDemand(() => import('./reviews/review-detail.vue'))
export const ConsultationDetail = layerOnDemand(() => import('./consultations/consultation-detail.vue'))
export const CouponSelector = layerOnDemand(() => import('./coupons/coupon-selector.vue'))
