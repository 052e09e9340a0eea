import { moneyDivide, moneyMultiply } from '@/core/format/money'
import type { Fen, Yuan } from '@/core/wire'

type Figure = number | string | null | undefined

/** Returns `result` / `target` × `factor` without floating-point errors, or 0 if a figure is missing or the target is 0. */
const divideExactly = (result: Figure, target: Figure, factor: number) => moneyDivide(moneyMultiply(result, factor, true), target, true)

/** For the width and colour of a bar: percentage reached, without rounding, such as 99.59… for 243 of 244. */
export const exactPercent = (result: Figure, target: Figure) => divideExactly(result, target, 100)

/** For the table of a department's targets: percentage reached, rounded down to a whole number, such as 99 for 299 of 300. */
export const wholePercent = (result: Figure, target: Figure) => Math.floor(divideExactly(result, target, 100))

/** For phase plans: percentage reached, rounded to a whole number, such as 67 for 2 of 3. */
export const nearestPercent = (result: Figure, target: Figure) => Math.round(divideExactly(result, target, 100))

/** For an employee's month: percentage reached, rounded to two decimals, such as 16.67 for 1 of 6. */
export const roundedPercent = (result: Figure, target: Figure) => Math.round(divideExactly(result, target, 10_000)) / 100

/** For customers' targets in yuan: percentage reached, rounded down to two decimals, so that 100 means that the target is reached. */
export const cutPercent = (result: Fen | undefined, target: Yuan | undefined) => Math.floor(divideExactly(result, target, 100)) / 100

/**
 * Returns the colour of a progress bar: "ok" if the target is reached, "off" (grey) if nothing is reached yet. Pass a percentage that isn't
 * rounded up, because 99.6 would count as reached.
 */
export const completionTone = (percent: number) => (percent >= 100 ? 'ok' : percent > 0 ? 'main' : 'off')
