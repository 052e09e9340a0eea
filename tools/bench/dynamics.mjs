import { measureTap } from '../steps/measure.mjs'
import { threeFrames, twoFrames, visit } from '../steps/visit.mjs'

const day = 86_400_000
const types = ['SERVICE', 'CALL', 'REVISIT', 'RESERVATION', 'BIRTH']

/**
 * Creates the server's reply with the to-dos of `customerCount` customers: two on every third day, from 40 days ago until 19 days from now.
 */
function createReply(customerCount) {
  const content = Array.from({ length: customerCount }, (_, id) => ({
    customer: { id, name: `顾客${id}`, shopId: 11 },
    actions: Array.from({ length: 40 }, (_, index) => ({
      id: id * 1000 + index,
      customerId: id,
      shopId: 11,
      type: types[(id + index) % types.length],
      actionTime: Date.now() + ((index >> 1) * 3 + (id % 3) - 40) * day,
      actionStatus: index % 3 ? 'UNFINISHED' : 'FINISHED',
      ext: { status: 'NORMAL' },
    })),
  }))
  return { content, count: 200, timestamp: Date.now() }
}

export const measure = [
  visit('/_/as/13800000002?to=/#/pagesA/member/memberSchema', async ({ page, scroll, holdReplyTo, measureReply }) => {
    await holdReplyTo('daily_action', createReply(20))
    await page.getByRole('tab', { name: '动态' }).tap()
    const opening = await measureReply('.grid-cell')
    const down = await scroll({ yDistance: -500 })
    const across = await scroll({ xDistance: -700, speed: 800 })
    return [
      { name: 'The reply with a month of 20 customers', value: opening, limit: 250 },
      { name: 'A frame while the customers scroll down', value: down, limit: twoFrames },
      { name: 'A frame while their days scroll across', value: across, limit: twoFrames },
      { name: 'The longest frame while the customers scroll', value: Math.max(...down, ...across), limit: threeFrames },
    ]
  }),
  visit('/_/as/13800000003?to=/#/pagesA/member/memberList', async ({ page, replyTo }) => {
    await replyTo('daily_action', createReply(1))
    await page.locator('[role=listitem] button.card').nth(2).tap()
    await page.getByRole('tab', { name: '动态' }).tap()
    await page.locator('.month-grid .mark').first().waitFor()
    await page.waitForTimeout(2000)
    const now = new Date()
    const label = `${now.getFullYear() - (now.getMonth() ? 0 : 1)}年${now.getMonth() || 12}月`
    const month = await measureTap(page, page.getByRole('button', { name: '上个月' }), `.month-grid[aria-label="${label}"] .mark`)
    return [{ name: 'A tap that shows another month of a customer', value: month, limit: 100 }]
  }),
]
