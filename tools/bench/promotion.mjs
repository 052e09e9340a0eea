import { measureSlowed, waitUntilDrawn } from '../steps/measure.mjs'
import { twoFrames, visit } from '../steps/visit.mjs'

/**
 * Taps a button that draws a poster, while the processor is slowed down. Returns the milliseconds from the arrival of the poster's last
 * picture until the poster is shown.
 */
const measurePoster = (page, button) =>
  measureSlowed(page, async () => {
    await button.tap()
    return page.evaluate(`(${waitUntilDrawn})('.poster-picture').then(drawn => {
    const pictures = performance.getEntriesByType('resource').filter(({ initiatorType }) => initiatorType === 'fetch')
    return drawn - Math.max(...pictures.map(({ responseEnd }) => responseEnd).filter(end => end < drawn))
  })`)
  })

export const measure = [
  visit('/_/as/13800000004?to=/#/pagesG/profit/index', async ({ page }) => {
    const button = page.getByRole('button', { name: /^推广./ }).nth(2)
    await button.waitFor()
    await page.waitForTimeout(3000)
    return [{ name: 'A product’s poster, after its pictures have loaded', value: await measurePoster(page, button), limit: 600 }]
  }),
  visit('/_/as/13800000003?to=/#/pagesG/profit/index?tabName=profitBill', async ({ page, scroll }) => {
    await page.locator('.earning-row').first().waitFor()
    return [{ name: 'A frame while 500 earnings scroll', value: await scroll(), limit: twoFrames }]
  }),
]
