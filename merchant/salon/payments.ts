import type { Fen } from '@/core/wire'

export const total = (amounts: { amount: Fen }[]) => amounts.reduce((sum, { amount }) => sum + amount, 0)
