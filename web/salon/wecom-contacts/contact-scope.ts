import type { Id } from '@/core/wire'

/** Returns the query for WeCom contacts: those of a shop's employees or, without a shop, the user's own. */
export const contactScope = (shopId: Id | undefined, weComUserId: string) => (shopId ? { shopId } : weComUserId ? { weComUserId } : {})
