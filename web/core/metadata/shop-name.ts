import type { Id } from '../wire'
import { useModel } from './use-model'

export const shopName = (shopId?: Id | null) => useModel('shop').value.find(({ id }) => id === shopId)?.name
