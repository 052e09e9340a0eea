import { metadata } from '../services'
import type { Id } from '../wire'

/** What a shop is called, once the model "shop" is there. */
export const shopName = (shopId?: Id | null) => metadata.metadata.shop?.find(({ id }) => id === shopId)?.name
