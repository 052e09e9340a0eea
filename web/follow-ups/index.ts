import { layerOnDemand } from '@/kit/layer/layer-on-demand'

/** What other areas use of the follow-ups. Components load when they are first shown. */
export type { Batch } from './panel/use-add-form'

/** What there is to do about a customer on a day, or for many at once. */
export const MemberAction = layerOnDemand(() => import('./panel/member-action.vue'))
/** One event with all that was done about it. */
export const EventDetail = layerOnDemand(() => import('./events/event-detail.vue'))
/** A customer's review. */
export const CommentInfo = layerOnDemand(() => import('./events/comment-info.vue'))
/** What was talked about with a customer who came for advice. */
export const ConsultBox = layerOnDemand(() => import('./consult/consult-box.vue'))
/** Coupons to give to a customer. */
export const CouponSelector = layerOnDemand(() => import('./coupons/coupon-selector.vue'))

export { couponsOf, type Gift } from './coupons/gift'
export { summaryOf } from './events/comment'
export { nearestBirthday } from './explain/explain-event'
export { summarizeRights, type ExpiringRights } from './rights/rights'
