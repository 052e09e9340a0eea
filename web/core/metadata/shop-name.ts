import type { Id } from '../wire'
import { useModel } from './use-model'

/** Returns the name of a shop, or `undefined` if the configuration has none with this id. */
export const shopName = (shopId?: Id | null) => useModel('shop').value.find(({ id }) => id === shopId)?.name
