/*
 * Checks that money arithmetic hides binary rounding errors and copes with missing or unreadable
 * input, and that the types keep fen and yuan apart.
 */
import { describe, expect, it } from 'vitest'
import type { Fen, Yuan } from '@/core/wire'
import { convertMoneyUnit, fenToYuan, moneyAdd, moneyDivide, moneyMultiply, moneySubtract, yuanToFen } from './money'

describe('money', () => {
  // `toBe` tells 0 from -0, so the difference of -0.001 must round to a plain 0. 1.005 is stored
  // slightly below its written value, and simple rounding of 1.005 * 100 would give 1 instead of
  // 1.01. Halves go up, towards the larger number, so -1.005 becomes -1.
  it.each<[string, unknown, unknown]>([
    ['0.1 + 0.2', moneyAdd(0.1, 0.2), 0.3],
    ['texts and missing amounts', moneyAdd('12.5', undefined, 1, null), 13.5],
    ['an unreadable amount', moneyAdd('abc', 1), 0],
    ['1 - 0.9', moneySubtract(1, 0.9), 0.1],
    ['a difference that rounds to nothing', moneySubtract(1, 1.001), 0],
    ['subtrahends end at the first that is no number', moneySubtract(10, 1, 'x', 2), 9],
    ['unrounded difference', moneySubtract(1, 0.005, true), 0.995],
    ['0 * 5', moneyMultiply(0, 5), 0],
    ['1.005 rounds up', moneyMultiply(1.005, 1), 1.01],
    ['-1.005 rounds up as well', moneyMultiply(-1.005, 1), -1],
    ['unrounded product', moneyMultiply(12.5, 0.01, true), 0.125],
    ['very small factors', moneyMultiply(1, 1e-7, true), 1e-7],
    ['a large amount with a discount', moneyMultiply(99999999.99, 0.85), 84999999.99],
    ['10 / 3', moneyDivide(10, 3), 3.33],
    ['0.3 / 0.1', moneyDivide(0.3, 0.1, true), 3],
    ['10 / 0', moneyDivide(10, 0), 0],
    ['fen to yuan', convertMoneyUnit(1250), 12.5],
    ['yuan to fen', convertMoneyUnit(12.5, true), 1250],
    ['unreadable stays', convertMoneyUnit('abc'), 'abc'],
    ['missing stays', convertMoneyUnit(undefined), undefined],
    ['empty text', convertMoneyUnit(''), 0],
    ['missing fen', fenToYuan(undefined), 0],
    ['typed yuan', yuanToFen('19.99'), 1999],
  ])('%s', (_, result, expected) => expect(result).toBe(expected))

  it('does not add fen to yuan', () => {
    const fen = 100 as Fen
    const yuan = 1 as Yuan
    const sum: Fen = moneyAdd(fen, 50, fen)
    // @ts-expect-error two units
    moneyAdd(fen, yuan)
    // @ts-expect-error two units
    const wrong: Yuan = moneyAdd(fen, fen)
    // At run time both units are ordinary numbers, so even the wrongly typed sum is 200.
    expect([sum, wrong]).toEqual([250, 200])
  })
})
