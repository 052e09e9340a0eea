import type { Fen, Yuan } from '../wire'

type Text = string | null | undefined

type Amount = number | Text

/** The unit of a result, which is that of the first amount. Amounts in fen and yuan can't be mixed. */
type SameUnit<Money> = Money extends Fen ? (Money extends Yuan ? number : Fen) : Money extends Yuan ? Yuan : number

function countDecimals(value: number) {
  const [digits = '', exponent = 0] = String(value).split('e')
  return Math.max(0, (digits.split('.')[1]?.length ?? 0) - +exponent)
}

/** Multiplies two numbers until both are integers, because calculations with integers are exact. Also returns the factor. */
function toIntegers(a: number, b: number) {
  const scale = 10 ** Math.max(countDecimals(a), countDecimals(b))
  return [Math.round(a * scale), Math.round(b * scale), scale] as const
}

function add(a: number, b: number) {
  const [left, right, scale] = toIntegers(a, b)
  return (left + right) / scale
}

function multiply(a: number, b: number) {
  const [left, right, scale] = toIntegers(a, b)
  return (left * right) / scale / scale
}

/** Rounds to two decimals, with halves rounded up: 1.005 becomes 1.01. */
function roundToCents(value: number) {
  const more = countDecimals(value) - 2
  return more > 0 ? Math.round(Math.round(value * 10 ** (more + 2)) / 10 ** more) / 100 : value
}

/** Rounds a result unless `raw` is set. Invalid results become 0, and so does -0, which would be shown with its sign. */
const toResult = (result: number, raw: boolean) => (Number.isFinite(result) ? (raw ? result : roundToCents(result)) + 0 : 0)

function isNumeric(value: unknown) {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number)
}

/** Returns the numbers at the start of a list, also if they are texts: [1, 2] for [1, "2", true, 3]. */
function leadingNumbers(values: unknown[]) {
  const end = values.findIndex(value => !isNumeric(value))
  return (end < 0 ? values : values.slice(0, end)).map(Number)
}

/** Adds amounts and rounds to two decimals. Missing amounts count as 0. If any of the amounts isn't a number, the result is 0. */
export function moneyAdd<Money extends Amount>(value: Money, ...addends: (SameUnit<Money> | Text)[]) {
  const sum = [value, ...addends].map(amount => Number(amount ?? 0)).reduce(add)
  return toResult(sum, false) as SameUnit<Money>
}

/**
 * Returns `value` minus the amounts that follow. If one of these isn't a number, ignores it and the rest. Rounds to two decimals unless the
 * last argument is `true`.
 */
export function moneySubtract<Money extends Amount>(value: Money, ...rest: (SameUnit<Money> | Text | boolean)[]) {
  const difference = leadingNumbers(rest).reduce((left, amount) => add(left, -amount), Number(value ?? 0))
  return toResult(difference, rest.at(-1) === true) as SameUnit<Money>
}

/** Multiplies numbers, up to the first factor that isn't a number. Rounds to two decimals unless the last argument is `true`. */
export const moneyMultiply = (value: Amount, ...rest: (Amount | boolean)[]) =>
  toResult(leadingNumbers(rest).reduce(multiply, Number(value || 0)), rest.at(-1) === true)

/** Divides two numbers. Rounds to two decimals unless `raw` is set. Division by zero gives 0. */
export function moneyDivide(value: Amount, divisor: Amount, raw = false) {
  const [left, right] = toIntegers(Number(value ?? 0), Number(divisor ?? 0))
  return toResult(left / right, raw)
}

/**
 * Converts fen to yuan. If `unit` is a boolean, converts yuan to fen; if it is a number, multiplies by it. Returns values that aren't
 * numbers unchanged, but 0 for an empty text.
 */
export const convertMoneyUnit = <Value>(value: Value, unit?: boolean | number): Value | number =>
  isNumeric(value) || String(value) === ''
    ? moneyMultiply(value as Amount, typeof unit === 'number' ? unit : unit === undefined ? 0.01 : 100)
    : value

/** Converts fen to yuan. A missing amount gives 0, so use `money` to show an amount. */
export const fenToYuan = (fen: Fen | null | undefined): Yuan => moneyMultiply(fen, 0.01)

/** Converts yuan, which the user may have typed, to whole fen. Missing and invalid amounts give 0. */
export const yuanToFen = (yuan: Yuan | string | null | undefined): Fen => Math.round(moneyMultiply(yuan, 100))
