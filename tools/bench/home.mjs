import { measureOpening } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

export const figures = '.kpi-tile strong:not(:empty)'

export const measure = [
  async ({ measureAlternately }) => {
    const start = await measureAlternately({
      web: measureRepeatedStart('/_/as/13800000003', figures),
      bare: measureRepeatedStart('/', 'input'),
    })
    return [{ name: 'Time from a stored sign-in to the first figures', value: start.web, bare: start.bare, limit: 4 * start.bare }]
  },
  visit('/_/as/13800000003', async ({ page, tap }) => {
    // Switches animations off, because the closing page would cover the one that is measured.
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await page.locator(figures).first().waitFor()
    await page.getByRole('button', { name: '我的' }).tap()
    return [{ name: 'A tap that returns to the home page', value: await tap('返回', figures), limit: 100 }]
  }),
]

/**
 * Returns a function that measures the third start of the app: the milliseconds until an element that matches `selector` can be tapped.
 * From that start on, browsers use cached compiled code. `firstTime` is the URL for the first start, which can sign the user in.
 */
const measureRepeatedStart = (firstTime, selector) => async page => {
  for (const url of [firstTime, '/']) {
    await page.goto(url)
    await page.locator(selector).first().waitFor()
    await page.waitForTimeout(1000)
  }
  return measureOpening(page, '/', selector)
}
