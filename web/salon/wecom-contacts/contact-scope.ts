import type { Id } from '@/core/wire'

export const contactScope = (shopId: Id | undefined, weComUserId: string) => (shopId ? { shopId } : weComUserId ? { weComUserId } : {})
