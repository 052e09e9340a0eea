import { fenToYuan } from './money'
import { readFigure } from './values'
import { metadata } from '../services'
import type { Fen } from '../wire'

const numberFormat = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 })

/** Formats an amount in fen without currency, such as 1234050 to "12,340.5". An unknown amount becomes "--". */
export function formatAmount(fen?: Fen | null) {
  const amount = readFigure(fen)
  return amount === undefined ? '--' : numberFormat.format(fenToYuan(amount))
}

/** Formats an amount in fen with currency, such as 1234050 to "¥12,340.5" and -5000 to "-¥50". An unknown amount becomes "--". */
export function money(fen?: Fen | null) {
  const amount = formatAmount(fen)
  if (amount === '--') return amount
  const currency = metadata.getCurrency() || '¥'
  return amount.startsWith('-') ? `-${currency}${amount.slice(1)}` : currency + amount
}

/** Returns the width in px of a column in which these amounts fit on one line. */
export const getAmountWidth = (amounts: readonly (Fen | undefined)[], minimum: number) =>
  Math.max(minimum, ...amounts.map(amount => money(amount).length * 8 + 24))
