const hex = '0123456789abcdef'

/** A random id in the form of a UUID. It tells things apart; it keeps no secret. */
export function uuid() {
  const digits = Array.from({ length: 36 }, () => hex[Math.floor(Math.random() * 16)]!)
  digits[14] = '4'
  digits[19] = hex[(Number(digits[19]) & 3) | 8]!
  for (const position of [8, 13, 18, 23]) digits[position] = '-'
  return digits.join('')
}
