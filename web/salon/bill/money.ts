import { fenToYuan } from '@/core/format/money'
import { readFigure } from '@/core/format/values'
import { metadata } from '@/core/services'
import type { Fen } from '@/core/wire'

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 })

/** "12,340.5" for 1234050 fen; "--" for an unknown amount. */
export function figure(fen?: Fen | null) {
  const amount = readFigure(fen)
  return amount === undefined ? '--' : grouped.format(fenToYuan(amount))
}

/** "¥12,340.5", "--" */
export const money = (fen?: Fen | null) => (readFigure(fen) === undefined ? '--' : `${metadata.getCurrency() || '¥'}${figure(fen)}`)

/** Returns the width in px of a column with these amounts, so that none of them wraps. */
export const widthFor = (amounts: readonly (Fen | undefined)[], least: number) =>
  Math.max(least, ...amounts.map(amount => money(amount).length * 8 + 24))
