import { yuanToFen } from '@/core/format/money'
import type { Fen } from '@/core/wire'

const ignoredCharacters = /[¥$,\s元]/g
/** An amount in yuan. It has at most 13 digits before the point, because larger amounts in fen aren't exact. */
const amountPattern = /^-?\d{0,13}(\.\d{0,2})?$/

/**
 * Returns a typed or pasted amount without currency signs and separators, such as "-1234.5". Accepts an unfinished amount, such as "" or
 * "-".
 */
export function readAmount(typed: string) {
  const text = typed.normalize('NFKC').replace(/。/g, '.').replace(ignoredCharacters, '')
  return amountPattern.test(text) ? text : undefined
}

/** Converts a text from `readAmount` to fen. Returns `undefined` if it has no digit. */
export const parseFen = (text: string): Fen | undefined => (/\d/.test(text) ? yuanToFen(text) : undefined)

export const toAmountText = (fen: Fen | null | undefined) => (fen == null ? '' : String(fen / 100))
