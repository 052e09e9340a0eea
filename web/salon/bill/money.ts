import { filters } from '@/core/format/filters'
import { metadata } from '@/core/services'
import type { Fen } from '@/core/wire'

/** An amount with its currency, in its shortest form: 1250 fen are ¥12.5. */
export const money = (fen?: Fen | null) => `${metadata.getCurrency() || '¥'}${filters.toYuan(fen)}`

/** How wide a column must be for the longest of its amounts: a number that is broken reads as two. */
export const widthFor = (amounts: readonly (Fen | undefined)[], least: number) =>
  Math.max(least, ...amounts.map(amount => money(amount).length * 8 + 24))
