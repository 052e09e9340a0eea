import { threeFrames, twoFrames, visitPiece } from '../steps/visit.mjs'

/**
 * `frames` is a promise of the duration of each frame. The first result contains all durations, because `visitPiece` reports their median.
 */
async function describeFrames(name, frames) {
  return [
    { name: `A frame while ${name}`, value: await frames, limit: twoFrames },
    { name: `The longest frame while ${name}`, value: Math.max(...(await frames)), limit: threeFrames },
  ]
}

export const measure = [
  visitPiece('table-large', async ({ tap, scroll }) => [
    { name: 'A tap that opens a table of 1,000 x 40', value: await tap('打开', '.table-row'), limit: 250 },
    ...(await describeFrames('the table scrolls down', scroll())),
    ...(await describeFrames('the table scrolls across', scroll({ xDistance: -2000, speed: 1200 }))),
  ]),
  visitPiece('long-list', async ({ tap, scroll }) => [
    { name: 'A tap that opens a list of 5,000 customers', value: await tap('打开', '.long-list-row'), limit: 250 },
    ...(await describeFrames('the list scrolls', scroll())),
  ]),
]
