import { filters } from '@/core/format/filters'
import { metadata } from '@/core/services'
import type { Fen } from '@/core/wire'

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 })

/** An amount without its currency, in its shortest form and easily read: 1234050 fen are 12,340.5. */
export const figure = (fen?: Fen | null) => grouped.format(filters.toYuan(fen))

/** An amount with its currency: ¥12,340.5. */
export const money = (fen?: Fen | null) => `${metadata.getCurrency() || '¥'}${figure(fen)}`

/** How wide a column must be for the longest of its amounts: a number that is broken reads as two. */
export const widthFor = (amounts: readonly (Fen | undefined)[], least: number) =>
  Math.max(least, ...amounts.map(amount => money(amount).length * 8 + 24))
