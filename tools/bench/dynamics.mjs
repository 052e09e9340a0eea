import { measureTap } from '../steps/measure.mjs'
import { visit } from '../steps/visit.mjs'

const twoFrames = 33.4
const day = 86_400_000
const types = ['SERVICE', 'CALL', 'REVISIT', 'RESERVATION', 'BIRTH']

/** How long the server takes, in milliseconds: long enough for the page to be created in the meantime. */
const serverTime = 1000

/** Answers requests for the actions of so many customers, who each have two every third day. */
function answerActions(page, count) {
  const content = Array.from({ length: count }, (_, id) => ({
    customer: { id, name: `顾客${id}`, shopId: 11 },
    actions: Array.from({ length: 40 }, (_, index) => ({
      id: id * 1000 + index, customerId: id, shopId: 11, type: types[(id + index) % types.length],
      actionTime: Date.now() + ((index >> 1) * 3 + (id % 3) - 40) * day, actionStatus: index % 3 ? 'UNFINISHED' : 'FINISHED', ext: { status: 'NORMAL' },
    })),
  }))
  return page.evaluate(([answer, serverTime]) => {
    const { fetch } = window
    window.fetch = (url, options) => {
      if (!String(url).includes('daily_action')) return fetch(url, options)
      return new Promise(resolve => setTimeout(() => resolve(new Response(answer)), serverTime))
    }
  }, [JSON.stringify({ code: 'SUCCESS', content, count: 200, timestamp: Date.now() }), serverTime])
}

/** Opening and scrolling the table of customers by day, and another month of a customer's calendar. */
export const measure = [
  visit('/_/as/13800000002?to=/#/pagesA/member/memberSchema', async ({ page, scroll }) => {
    await answerActions(page, 20)
    const tab = page.getByRole('tab', { name: '动态' })
    await tab.waitFor()
    await page.waitForTimeout(3000)
    const opening = await measureTap(page, tab, '.grid-cell')
    await page.waitForTimeout(1000)
    const down = await scroll({ yDistance: -500 })
    const across = await scroll({ xDistance: -700, speed: 800 })
    return [
      { name: "A tap that shows a month of 20 customers, less the server's time", value: opening - serverTime, limit: 250 },
      { name: 'A frame while the customers scroll down', value: down, limit: twoFrames },
      { name: 'A frame while their days scroll across', value: across, limit: twoFrames },
      { name: 'The longest frame while the customers scroll', value: Math.max(...down, ...across), limit: 50 },
    ]
  }),
  visit('/_/as/13800000003?to=/#/pagesA/member/memberList', async ({ page }) => {
    await answerActions(page, 1)
    await page.locator('[role=listitem] button.card').nth(2).tap()
    await page.getByRole('tab', { name: '动态' }).tap()
    await page.locator('.month-grid .mark').first().waitFor()
    await page.waitForTimeout(2000)
    const now = new Date()
    const label = `${now.getFullYear() - (now.getMonth() ? 0 : 1)}年${now.getMonth() || 12}月`
    const month = await measureTap(page, page.getByRole('button', { name: '上个月' }), `.month-grid[aria-label="${label}"] .mark`)
    return [{ name: "A tap that shows another month of a customer, less the server's time", value: month - serverTime, limit: 100 }]
  }),
]
