import { timeToOpen } from '../steps/measure.mjs'

const figures = '.kpi-head strong:not(:empty)'

export async function measure({ inTurn }) {
  const time = await inTurn({ web: openAgain, bare: async page => { await timeToOpen(page, '/', 'input'); return timeToOpen(page, '/', 'input') } })
  console.error(time)
  return [{ name: 'Home', value: time.web, bare: time.bare, limit: 4 * time.bare, unit: 'ms' }]
}

async function openAgain(page, devtools) {
  await page.goto('/_/as/13800000003')
  await page.locator(figures).first().waitFor()
  await page.waitForTimeout(1000)
  return timeToOpen(page, '/', figures)
}
