import { expect, test } from 'vitest'
import { markCompleteItems } from './plan-completion'

test('a sale completes one planned item, and a refund none', () => {
  const complete = (planned: { name: string; num?: number }[]) =>
    markCompleteItems(
      planned,
      [
        { name: 'care', num: 3, amount: 300 },
        { name: 'card', num: 1, amount: -500 },
      ],
      (item, result) => item.name === result.name,
    ).map(({ isComplete }) => isComplete)
  expect(complete([{ name: 'care', num: 2 }, { name: 'care' }, { name: 'card' }])).toEqual(['Y', 'Y', 'N'])
  expect(
    complete([
      { name: 'care', num: 2 },
      { name: 'care', num: 2 },
    ]),
  ).toEqual(['Y', 'N'])
})
