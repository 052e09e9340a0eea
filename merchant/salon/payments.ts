import type { Fen } from '@/core/wire'

/** Returns the sum of the amounts. */
export const total = (amounts: { amount: Fen }[]) => amounts.reduce((sum, { amount }) => sum + amount, 0)
