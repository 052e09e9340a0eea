/*
 * Checks that a button stays visible unless the text says `no`: unknown names, other values and
 * items without `=` change nothing.
 */
import { expect, it } from 'vitest'
import { readWindowFeatures } from './window-features'

it.each([
  [undefined, 'back forward close'],
  ['null', 'back forward close'],
  ['historyBack=no, closeWindow=no', 'forward'],
  ['historyBack=maybe,toolbar=no,noise,historyForward=no', 'back close'],
])('reads which buttons the embedded browser shows: %s', (text, expected) => {
  const { historyBack, historyForward, closeWindow } = readWindowFeatures(text)
  expect([historyBack && 'back', historyForward && 'forward', closeWindow && 'close'].filter(Boolean).join(' ')).toBe(expected)
})
