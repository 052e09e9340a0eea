import { timeToAnswer } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

/** How soon a customer's page follows a tap in the list: who she is, then all of its first tab. */
export const measure = visit('/_/as/13800000003?to=/#/pagesA/member/memberList', async ({ page }) => {
  const row = page.locator('[role=listitem] button')
  async function open(place, selector) {
    await row.nth(place).waitFor()
    await page.waitForTimeout(1000)
    return timeToAnswer(page, row.nth(place), selector)
  }
  const name = await open(1, '.customer-head b')
  await page.goBack()
  const all = await open(2, '.info-row')
  const server = await page.evaluate(() => {
    const [last] = performance.getEntriesByType('resource').filter(({ name }) => /customer\/\d+\?/.test(name)).slice(-1)
    return last.responseEnd - last.requestStart
  })
  return [
    { name: 'A tap on a customer to who she is', value: name, limit: 150 },
    { name: "A tap on a customer to her page's first tab, less the server's time", value: all - server, limit: 150 },
  ]
})
