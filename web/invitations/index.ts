import { layerOnDemand } from '@/kit/layer/layer-on-demand'

// Components for other areas. They load when they are first shown.

/** A customer who invites friends, over the page: figures, remaining gifts, and the friends. */
export const InviterDetail = layerOnDemand(() => import('./inviters/inviter-detail.vue'))
