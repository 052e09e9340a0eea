import { useModel } from '@/core/metadata/use-model'
import type { Id } from '../wire'

/** What a shop is called, once the model "shop" is there. */
export const shopName = (shopId?: Id | null) => useModel('shop').value.find(({ id }) => id === shopId)?.name
