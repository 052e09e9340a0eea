import { timeToAnswer, timeToOpen } from '../steps/measure.mjs'

const figures = '.kpi-tile strong:not(:empty)'

/** How soon a member of staff sees what she has earned, when she opens the app and when she comes back to her home page. */
export async function measure({ inTurn }) {
  const start = await inTurn({ web: openedAgain('/_/as/13800000003', figures), bare: openedAgain('/', 'input') })
  const back = await inTurn({ web: comeBack })
  return [
    { name: 'Time from a stored sign-in to the first figures', value: start.web, bare: start.bare, limit: 4 * start.bare, unit: 'ms' },
    { name: 'A tap that leads back to the home page', value: back.web, limit: 100, unit: 'ms' },
  ]
}

/** Who is signed in has opened the app before: her phone has its files and, from the third time on, their compiled code. */
const openedAgain = (firstTime, selector) => async page => {
  for (const url of [firstTime, '/']) {
    await page.goto(url)
    await page.locator(selector).first().waitFor()
    await page.waitForTimeout(1000)
  }
  return timeToOpen(page, '/', selector)
}

async function comeBack(page) {
  // the leaving page would slide away over it
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto('/_/as/13800000003')
  await page.locator(figures).first().waitFor()
  await page.getByRole('button', { name: '我的' }).tap()
  await page.getByRole('button', { name: '退出登录' }).waitFor()
  await page.waitForTimeout(1000)
  return timeToAnswer(page, page.getByRole('button', { name: '返回' }), figures)
}
