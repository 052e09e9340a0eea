import { measureFrames, measureSlowed } from '../steps/measure.mjs'
import { threeFrames, twoFrames, visitPiece } from '../steps/visit.mjs'

export const measure = visitPiece('day-board', async ({ page, tap, scroll }) => {
  const opened = await tap('打开', '.booking-block')
  const down = await scroll({ yDistance: -900, speed: 1200 })
  const across = await scroll({ xDistance: -1200, speed: 1200 })
  const carried = await dragBooking(page)
  return [
    { name: 'A tap that opens a day of 30 staff, 150 bookings', value: opened, limit: 250 },
    { name: 'A frame while the day scrolls down', value: down, limit: twoFrames },
    { name: 'A frame while the day scrolls across', value: across, limit: twoFrames },
    { name: 'The longest frame while the day scrolls', value: Math.max(...down, ...across), limit: threeFrames },
    { name: 'A frame while a booking is dragged', value: carried, limit: twoFrames },
    { name: 'The longest frame while a booking is dragged', value: Math.max(...carried), limit: threeFrames },
  ]
})

const dragBooking = page =>
  measureSlowed(page, async () => {
    const block = page.locator('.booking-block').filter({ visible: true })
    const places = await block.evaluateAll(all =>
      all.map(each => each.getBoundingClientRect()).map(({ x, y, width }) => [x + width / 2, y + 20]),
    )
    const [x, y] = places.find(([x, y]) => x > 100 && x < 300 && y > 250 && y < 600)
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.waitForTimeout(600)
    const times = await measureFrames(page, async () => {
      for (let step = 0; step < 60; step++) {
        await page.mouse.move(x + 40 * Math.sin(step / 10), y + 120 * Math.sin(step / 6))
        await page.evaluate(() => new Promise(requestAnimationFrame))
      }
    })
    await page.mouse.up()
    return times
  })
