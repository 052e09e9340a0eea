import { yuanToFen } from '@/core/format/money'
import type { Fen } from '@/core/wire'

/** Characters in typed or pasted amounts that are ignored. */
const ornaments = /[¥$,\s元]/g
/** Limited to 13 digits, because larger amounts in fen aren't exact. */
const amount = /^-?\d{0,13}(\.\d{0,2})?$/

/** Returns a typed or pasted amount as digits with a point, or `undefined` if it isn't one. */
export function readAmount(typed: string) {
  const text = typed.normalize('NFKC').replace(/。/g, '.').replace(ornaments, '')
  return amount.test(text) ? text : undefined
}

export const fenOf = (text: string): Fen | undefined => (/\d/.test(text) ? yuanToFen(text) : undefined)

/** An amount for editing: 123400 fen are "1234". */
export const textOf = (fen: Fen | null | undefined) => (fen == null ? '' : String(fen / 100))

/** "1,234.5" for "1234.5". */
export const grouped = (text: string) => text.replace(/^-?\d+/, whole => whole.replace(/\B(?=(\d{3})+$)/g, ','))
