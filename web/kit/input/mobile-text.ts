/** Returns the digits of a mobile number such as "138 0000 0003" or "+86 138-0000-0003", without the country code. */
const toMobileDigits = (text: string) => text.replace(/[^\d+]/g, '').replace(/^(\+|00)?86(?=1\d{10}$)|^(\+|00)1(?=\d{10}$)/, '')

/**
 * Formats a mobile number while it is typed: removes spaces and dashes, and keeps at most `maxLength` digits after the country code. As
 * soon as the number is complete, also removes the codes +86 and +1 (others stay), and Chinese text beside the number, such as "电话：".
 * Names, archive numbers with letters and partly hidden numbers ("138****0003") aren't changed, so that search fields can also use this
 * function. Pass it to a field as the property `format`.
 */
export function formatMobile(typed: string, maxLength = 11) {
  const digits = toMobileDigits(typed)
  const isNumber = !/[\p{L}*]/u.test(typed)
  /** For example "电话：138 0000 0003", copied from a chat. */
  const hasLabel = !/[a-z*]/i.test(typed) && /^\d{10,11}$/.test(digits)
  if (!isNumber && !hasLabel) return typed
  // The country code can only be recognised when the number is complete.
  const countryCode = /^(\+|00)\d{0,2}|^86/.exec(digits)?.[0] ?? ''
  return digits.slice(0, countryCode.length + maxLength)
}
