import { expect, test } from 'vitest'
import { getPageButtons } from './entries'

test.each([
  [1, 1, '1'],
  [4, 7, '1 2 3 4 5 6 7'],
  [1, 8, '1 2 3 4 5 … 8'],
  [4, 10, '1 … 3 4 5 … 10'],
  [7, 10, '1 … 6 7 8 … 10'],
  [8, 10, '1 … 6 7 8 9 10'],
])('on page %i of %i', (current, count, shown) => {
  expect(
    getPageButtons(current, count)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(shown)
})
