import { framesOfScroll, median, showPiece, timeToAnswer } from '../steps/measure.mjs'

/** Of a screen that draws sixty times a second. */
const twoFrames = 33.4

/** How soon a thousand rows of forty columns or five thousand customers are there, and how they follow the finger. */
export async function measure({ inTurn }) {
  const opened = (piece, selector) => async page => timeToAnswer(page, await showPiece(page, piece, '打开'), selector)
  const table = await inTurn({ kit: opened('table-large', '.table-row') })
  const list = await inTurn({ kit: opened('long-list', '.long-list-row') })

  async function scrolled(name, piece, way) {
    const longest = []
    const frame = await inTurn({
      async kit(page, devtools) {
        await (await showPiece(page, piece, '打开')).tap()
        await page.waitForTimeout(1000)
        const times = await framesOfScroll(page, devtools, way)
        longest.push(Math.max(...times))
        return median(times)
      },
    }, 7)
    return [
      { name: `A frame while ${name}`, value: frame.kit, limit: twoFrames, unit: 'ms' },
      { name: `The longest frame while ${name}`, value: median(longest), limit: 1.5 * twoFrames, unit: 'ms' },
    ]
  }

  return [
    { name: 'A tap that opens a table of 1,000 x 40', value: table.kit, limit: 250, unit: 'ms' },
    ...(await scrolled('the table scrolls down', 'table-large', { yDistance: -6000 })),
    ...(await scrolled('the table scrolls across', 'table-large', { xDistance: -2000, speed: 1200 })),
    { name: 'A tap that opens a list of 5,000 customers', value: list.kit, limit: 250, unit: 'ms' },
    ...(await scrolled('the list scrolls', 'long-list', { yDistance: -6000 })),
  ]
}
