import { measureSlowed, measureTap } from '../steps/measure.mjs'
import { visitLargeMerchant } from '../steps/visit.mjs'
import { figures } from './home.mjs'

/** Longest time in milliseconds for which a tap may freeze the page. */
const limit = 200

/**
 * Taps an element, waits until an element that matches `selector` is visible, and then for another second. Returns the longest time in
 * milliseconds for which the page was frozen meanwhile, on a slowed processor (`measureSlowed`); 0 if it was never longer than 50 ms.
 */
const measureFreeze = (page, locator, selector) =>
  measureSlowed(page, async () => {
    await page.evaluate(() => {
      window.freezes = [0]
      new PerformanceObserver(list => window.freezes.push(...list.getEntries().map(({ duration }) => duration))).observe({
        type: 'longtask',
      })
    })
    await locator.tap()
    await page.locator(selector).first().waitFor()
    await page.waitForTimeout(1000)
    return page.evaluate(() => Math.max(...window.freezes))
  })

const birthdays = 'pagesD/dashboard/actionMore/eventList?module=1&shop=[{"id":11}]'

export const measure = [
  visitLargeMerchant('/_/as/13800000002', async ({ page }) => {
    const board = page.getByRole('button', { name: /预约$/ }).first()
    await board.waitFor()
    await page.waitForTimeout(5000)
    const day = await measureFreeze(page, board, '.booking-block')
    const week = await measureFreeze(page, page.getByText('周', { exact: true }).last(), '.week-view .booking')
    const next = await measureFreeze(page, page.getByRole('button', { name: '下一周' }), '.week-view .booking')
    return [
      { name: 'The day of 60 employees with 315 bookings', value: day, limit },
      { name: 'Their week', value: week, limit },
      { name: 'Their next week', value: next, limit },
    ]
  }),
  visitLargeMerchant('/_/as/13800000002', async ({ page }) => {
    const tile = page.locator('.kpi-tile').first()
    await page.locator(figures).first().waitFor()
    await page.waitForTimeout(5000)
    const month = await measureFreeze(page, tile, '.figure-section')
    const bills = await measureFreeze(page, page.getByRole('button', { name: /^消耗 ¥[\d,.]+$/ }).last(), '.entry-card')
    return [
      { name: 'A month\u2019s 业绩 with 8,000 bills', value: month, limit },
      { name: 'The bills behind its 消耗', value: bills, limit },
    ]
  }),
  visitLargeMerchant(`/_/as/13800000002?to=/#/${encodeURI(birthdays)}`, async ({ scroll }) => [
    { name: 'A frame while 3,000 customers with events scroll', value: await scroll(), limit: 50 },
  ]),
  visitLargeMerchant('/_/as/13800000002?to=/#/pagesWX/wechatIndex', async ({ page }) => {
    const list = page.locator('.refresh-list').last()
    await page.locator('.person-row').first().waitFor()
    for (let pages = 0; pages < 70; pages++) {
      await list.evaluate(box => box.scrollTo(0, box.scrollHeight))
      await page.waitForTimeout(100)
    }
    // Taps beside the customer's name and the buttons below it, which open other pages.
    const chat = {
      tap: () =>
        page
          .locator('.person-row .whole')
          .nth(4)
          .tap({ position: { x: 240, y: 20 } }),
    }
    return [{ name: 'A tap on a chat after 700 others', value: await measureTap(page, chat, 'textarea'), limit: 250 }]
  }),
]
