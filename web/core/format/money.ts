import type { Fen, Yuan } from '../wire'

type Text = string | null | undefined

/** An amount in records and inputs. */
type Amount = number | Text

/** The unit of a sum is that of its first amount, and the others must have the same; plain numbers fit both. */
type SameUnit<Money> = Money extends Fen ? (Money extends Yuan ? number : Fen) : Money extends Yuan ? Yuan : number

/** The number of decimal places. */
function places(value: number) {
  const [digits, exponent = 0] = String(value).split('e')
  return Math.max(0, (digits.split('.')[1]?.length ?? 0) - +exponent)
}

/** Two numbers as integers, which unlike 0.1 are exact in binary, and the factor they were multiplied by. */
function scaled(a: number, b: number) {
  const scale = 10 ** Math.max(places(a), places(b))
  return [Math.round(a * scale), Math.round(b * scale), scale]
}

function plus(a: number, b: number) {
  const [left, right, scale] = scaled(a, b)
  return (left + right) / scale
}

function times(a: number, b: number) {
  const [left, right, scale] = scaled(a, b)
  return (left * right) / scale / scale
}

/** Rounds to two decimals, halves up, by the decimal digits: 1.005 gives 1.01. */
function rounded(value: number) {
  const more = places(value) - 2
  return more > 0 ? Math.round(Math.round(value * 10 ** (more + 2)) / 10 ** more) / 100 : value
}

/** 0 if the result can't be calculated. Adding 0 turns -0, which would be shown with its sign, into 0. */
const finish = (result: number, raw: boolean) => (Number.isFinite(result) ? (raw ? result : rounded(result)) + 0 : 0)

function readsAsNumber(value: unknown) {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number)
}

/** The arguments before the first one that isn't a number. */
function leadingNumbers(values: unknown[]) {
  const end = values.findIndex(value => !readsAsNumber(value))
  return (end < 0 ? values : values.slice(0, end)).map(Number)
}

/** The sum, to two decimals. Missing amounts are ignored; an unreadable one makes the sum 0. */
export function moneyAdd<Money extends Amount>(value: Money, ...addends: (SameUnit<Money> | Text)[]) {
  const sum = [value, ...addends].map(amount => Number(amount ?? 0)).reduce(plus)
  return finish(sum, false) as SameUnit<Money>
}

/** The difference, to two decimals unless the last argument is `true`. */
export function moneySubtract<Money extends Amount>(value: Money, ...rest: (SameUnit<Money> | Text | boolean)[]) {
  const difference = leadingNumbers(rest).reduce((left, amount) => plus(left, -amount), Number(value ?? 0))
  return finish(difference, rest.at(-1) === true) as SameUnit<Money>
}

/** The product, to two decimals unless the last argument is `true`. */
export const moneyMultiply = (value: Amount, ...rest: (Amount | boolean)[]) =>
  finish(leadingNumbers(rest).reduce(times, Number(value || 0)), rest.at(-1) === true)

/** The quotient, to two decimals unless `raw`. Division by zero gives 0. */
export function moneyDivide(value: Amount, divisor: Amount, raw = false) {
  const [left, right] = scaled(Number(value ?? 0), Number(divisor ?? 0))
  return finish(left / right, raw)
}

/** Converts fen to yuan, with a flag yuan to fen, with a number by that factor. Returns anything but a number unchanged. */
export const convertMoneyUnit = <Value>(value: Value, unit?: boolean | number): Value | number =>
  readsAsNumber(value) || String(value) === ''
    ? moneyMultiply(value as Amount, typeof unit === 'number' ? unit : unit === undefined ? 0.01 : 100)
    : value

/** 0 for a missing amount: to show an amount, use `money`. */
export const fenToYuan = (fen: Fen | null | undefined): Yuan => moneyMultiply(fen, 0.01)

/** Converts an entered amount to whole fen. */
export const yuanToFen = (yuan: Yuan | string | null | undefined): Fen => Math.round(moneyMultiply(yuan, 100))
