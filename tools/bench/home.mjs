import { timeToOpen } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

/** What she has earned, once it is known. */
export const figures = '.kpi-tile strong:not(:empty)'

/** How soon a member of staff sees what she has earned, when she opens the app and when she comes back to her home page. */
export const measure = [
  async ({ inTurn }) => {
    const start = await inTurn({ web: openedAgain('/_/as/13800000003', figures), bare: openedAgain('/', 'input') })
    return [{ name: 'Time from a stored sign-in to the first figures', value: start.web, bare: start.bare, limit: 4 * start.bare }]
  },
  visit('/_/as/13800000003', async ({ page, tap }) => {
    // the leaving page would slide away over it
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await page.locator(figures).first().waitFor()
    await page.getByRole('button', { name: '我的' }).tap()
    return [{ name: 'A tap that leads back to the home page', value: await tap('返回', figures), limit: 100 }]
  }),
]

/** Who is signed in has opened the app before: her phone has its files and, from the third time on, their compiled code. */
const openedAgain = (firstTime, selector) => async page => {
  for (const url of [firstTime, '/']) {
    await page.goto(url)
    await page.locator(selector).first().waitFor()
    await page.waitForTimeout(1000)
  }
  return timeToOpen(page, '/', selector)
}
