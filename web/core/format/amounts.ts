import { fenToYuan, moneyAdd } from './money'
import { groupDigits, readFigure } from './values'
import { metadata } from '../services'
import type { Fen } from '../wire'

/** Formats a number with at most two decimals, such as 12340.567 to "12,340.57". */
export const formatNumber = (value: number) => groupDigits(moneyAdd(value))

/** Formats an amount in fen without currency, such as 1234050 to "12,340.5". An unknown amount becomes "--". */
export function formatAmount(fen?: Fen | null) {
  const amount = readFigure(fen)
  return amount === undefined ? '--' : groupDigits(fenToYuan(amount))
}

/** Formats an amount in fen with currency, such as 1234050 to "¥12,340.5" and -5000 to "-¥50". An unknown amount becomes "--". */
export function money(fen?: Fen | null) {
  const amount = formatAmount(fen)
  if (amount === '--') return amount
  const currency = metadata.getCurrency() || '¥'
  return amount.startsWith('-') ? `-${currency}${amount.slice(1)}` : currency + amount
}

/** Returns the width in px that a column needs to show each of these amounts on one line. */
export const getAmountWidth = (amounts: readonly (Fen | undefined)[], minimum: number) =>
  Math.max(minimum, ...amounts.map(amount => money(amount).length * 8 + 24))
