import { expect, test } from 'vitest'
import { readTexts } from './json'

test.each([
  [
    ['a', 'b'],
    ['a', 'b'],
  ],
  ['["a","b"]', ['a', 'b']],
  ['likes it "quiet"', ['likes it "quiet"']],
  ['12', ['12']],
  ['', []],
  [null, []],
])('the texts in %j', (given, texts) => expect(readTexts(given)).toEqual(texts))
