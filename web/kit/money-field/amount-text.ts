import { yuanToFen } from '@/core/format/money'
import type { Fen } from '@/core/wire'

/** Signs that people and other programs write amounts with, beside digits and the point. */
const ornaments = /[¥$,\s元]/g
/** Larger amounts have no exact form in fen. */
const amount = /^-?\d{0,13}(\.\d{0,2})?$/

/** What was typed or pasted, as digits with a point; nothing when it is no amount of yuan and fen. */
export function readAmount(typed: string) {
  const text = typed.normalize('NFKC').replace(/。/g, '.').replace(ornaments, '')
  return amount.test(text) ? text : undefined
}

export const fenOf = (text: string): Fen | undefined => (/\d/.test(text) ? yuanToFen(text) : undefined)

/** An amount as one types it: 123400 fen are "1234". */
export const textOf = (fen: Fen | null | undefined) => (fen == null ? '' : String(fen / 100))

/** "1234.5" as it is read: "1,234.5". */
export const grouped = (text: string) => text.replace(/^-?\d+/, whole => whole.replace(/\B(?=(\d{3})+$)/g, ','))
