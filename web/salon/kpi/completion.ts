import { moneyDivide, moneyMultiply } from '@/core/format/money'
import type { Fen, Yuan } from '@/core/wire'

type Figure = number | string | null | undefined

/** `result` / `target` × `factor`, calculated with decimals; 0 if one of them is missing. */
const share = (result: Figure, target: Figure, factor: number) => moneyDivide(moneyMultiply(result, factor, true), target, true)

/** The percentage of a target that is reached, cut to a whole number: 299 of 300 is 99. */
export const wholePercent = (result: Figure, target: Figure) => Math.floor(share(result, target, 100))

/** The percentage rounded to a whole number, halves upward: 2 of 3 is 67. */
export const nearestPercent = (result: Figure, target: Figure) => Math.round(share(result, target, 100))

/** The percentage with two decimals, halves upward: 1 of 6 is 16.67. */
export const roundedPercent = (result: Figure, target: Figure) => Math.round(share(result, target, 10_000)) / 100

/** The percentage cut to two decimals, so that a target that isn't reached never reads 100: 200 fen of 3 yuan is 66.66. */
export const cutPercent = (result: Fen | undefined, target: Yuan | undefined) => Math.floor(share(result, target, 100)) / 100

/** The colour of a progress bar and its percentage: grey if there is no target or no result. */
export const completionTone = (percent: number) => (percent >= 100 ? 'ok' : percent > 0 ? 'main' : 'off')
