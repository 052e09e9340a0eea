import { layerOnDemand } from '@/kit/layer/layer-on-demand'

/** Layer with a customer who invites friends: figures, remaining gifts, and the friends. */
export const InviterDetail = layerOnDemand(() => import('./inviters/inviter-detail.vue'))
