import { fenToYuan } from '@/core/format/money'
import { metadata } from '@/core/services'
import type { Fen } from '@/core/wire'

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 })

/** "12,340.5" for 1234050 fen; "--" for an unknown amount. */
export const figure = (fen?: Fen | null) => (typeof fen === 'number' ? grouped.format(fenToYuan(fen)) : '--')

/** "¥12,340.5", "--" */
export const money = (fen?: Fen | null) => (typeof fen === 'number' ? `${metadata.getCurrency() || '¥'}${figure(fen)}` : '--')

/** Returns the width in px of a column with these amounts, so that none of them wraps. */
export const widthFor = (amounts: readonly (Fen | undefined)[], least: number) =>
  Math.max(least, ...amounts.map(amount => money(amount).length * 8 + 24))
