/*
 * Measures the table of targets for 20 employees with eight figures each: showing it, then
 * scrolling it down and across. The data is made up here and handed to `replyTo`.
 */
import { measureTap } from '../steps/measure.mjs'
import { twoFrames, visit } from '../steps/visit.mjs'

const codes = ['CASH', 'CONSUME', 'CARD', 'CUSTOMER_COUNT', 'CUSTOMER_TIMES', 'CUSTOMER_DEVELOP', 'CUSTOMER_HOLD', 'PROPERTY_COUNT']
/**
 * With factor 1.5, the first code gets the target 30000 and the value 4685.25.
 */
const figures = factor =>
  codes.map((kpiType, place) => ({ kpiType, kpiTarget: `${20_000 * factor}`, kpiValue: `${(place + 1) * 3123.5 * factor}` }))
/**
 * Only the first row carries the totals.
 */
const content = Array.from({ length: 20 }, (_, row) => ({
  userId: row + 1,
  userName: `美容师${row}`,
  position: 'SECOND',
  shopKpiVOList: figures(1 + row / 20),
  ...(!row && { shopKpiTotalVOList: figures(20) }),
}))

export const measure = visit('/_/as/13800000002?to=/#/pagesD/management/targetIndex', async ({ page, scroll, replyTo }) => {
  await replyTo('shop_kpi', { content, count: 20 })
  await page.locator('.targets-table .table-row').first().waitFor()
  // Leaves the table for another view, so that the measured tap has to show it again.
  await page.getByRole('button', { name: '精细化' }).tap()
  await page.locator('.customer-target').first().waitFor()
  await page.waitForTimeout(3000)
  const opening = await measureTap(page, page.getByRole('button', { name: '目标', exact: true }), '.targets-table .table-row')
  return [
    { name: 'A tap that shows the targets of 20 employees', value: opening, limit: 250 },
    { name: 'A frame while the targets scroll down', value: await scroll(), limit: twoFrames },
    { name: 'A frame while the targets scroll across', value: await scroll({ xDistance: -600, speed: 800 }), limit: twoFrames },
  ]
})
