import { visitPiece } from '../steps/visit.mjs'

/** Of a screen that draws sixty times a second. */
const twoFrames = 33.4

async function scrolled(name, frames) {
  return [
    { name: `A frame while ${name}`, value: await frames, limit: twoFrames },
    { name: `The longest frame while ${name}`, value: Math.max(...(await frames)), limit: 1.5 * twoFrames },
  ]
}

/** How soon a thousand rows of forty columns or five thousand customers are there, and how they follow the finger. */
export const measure = [
  visitPiece('table-large', async ({ tap, scroll }) => [
    { name: 'A tap that opens a table of 1,000 x 40', value: await tap('打开', '.table-row'), limit: 250 },
    ...(await scrolled('the table scrolls down', scroll())),
    ...(await scrolled('the table scrolls across', scroll({ xDistance: -2000, speed: 1200 }))),
  ]),
  visitPiece('long-list', async ({ tap, scroll }) => [
    { name: 'A tap that opens a list of 5,000 customers', value: await tap('打开', '.long-list-row'), limit: 250 },
    ...(await scrolled('the list scrolls', scroll())),
  ]),
]
