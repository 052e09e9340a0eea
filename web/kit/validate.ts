type Text = string | number

const test = (pattern: RegExp) => (text: Text) => pattern.test(String(text))

/** Whether a text has only letters and digits. An empty text is valid, too. */
export const isAlphanumeric = test(/^[A-Za-z\d]*$/)
export const isNonNegativeInteger = test(/^\d+$/)
export const isSignedDecimal = test(/^[+-]?\d+(\.\d+)?$/)
export const isPositiveInteger = test(/^(?!0$)\d+$/)
export const isMoneyAmount = test(/^\d+(\.\d{1,2})?$/)
export const isFourDigitCode = test(/^\d{4}$/)

const readsAsNumber = test(/^\s*[+-]?(\d+\.?\d*|\.\d+)\s*$/)

/**
 * Corrects an amount while it is typed: cuts the text at the first invalid character, drops extra decimals, and limits the amount to
 * between 0 and `maximum`. Returns a text if the result is empty or has a decimal point, otherwise a number. The text "." becomes empty, so
 * put a 0 before a point at the start. `decimals` can be 0, 1 or 2.
 */
export function clampDecimal(value: Text, decimals = 2, maximum = 100): Text {
  let text = String(value)
  while (text && !readsAsNumber(text)) text = text.slice(0, -1)
  if (!text) return text
  const limit = maximum >= 0 ? Number(maximum) : 100
  const places = [0, 1, 2].includes(decimals) ? decimals : 2

  if (!places || !text.includes('.') || Number(text) < 0) return Math.min(Math.max(parseInt(text) || 0, 0), limit)
  const [whole, fraction = ''] = text.replace(/[^\d.]/g, '').split('.')
  const amount = `${whole || 0}.${fraction.slice(0, places)}`
  return Number(`${whole || 0}.${fraction}`) > limit ? limit : amount
}

/** Converts full-width digits and points, which Chinese keyboards enter, to those of a number. */
const toPlainNumber = (typed: string) => typed.normalize('NFKC').replace(/。/g, '.')

/**
 * Corrects an amount of money while it is being typed: at most two decimals, and at most 99,999,999. A point at the start becomes "0.", so
 * that ".5" doesn't turn into 5.
 */
export const correctTypedAmount = (typed: string) => String(clampDecimal(toPlainNumber(typed).replace(/^\./, '0.'), 2, 99_999_999))

/**
 * Reads a whole number while it is being typed. `digits` is the part before the point, or empty if there is none. `text` is what the field
 * shows: it keeps the decimals until the user has finished, because "1.5" without its point would become 15.
 */
export function readTypedCount(typed: string) {
  const text = toPlainNumber(typed).replace(/[^\d.]/g, '')
  return { text, digits: text.split('.')[0]! }
}
