/*
 * Times two taps that draw long lists: a ranking of 200 employees and the 60 bills behind a cash
 * figure. Each visit hands data built here to `replyTo` for one request, goes through the steps
 * that lead up to the list, and measures only the last tap, until the first element of the list
 * shows.
 */
import { visit } from '../steps/visit.mjs'

const ranked = Array.from({ length: 200 }, (_, index) => ({
  userId: index + 1,
  positionNo: 'SECOND',
  shopId: 1,
  kpiCount: 90_000 - index * 300,
}))

const measureRanking = visit('/_/as/13800000002?to=/#/pagesG/ranked/index', async ({ page, tap, replyTo }) => {
  await page.getByRole('button', { name: /^日期/ }).tap()
  await page.getByRole('radio', { name: '昨日' }).tap()
  await replyTo('user_ranking?', { content: ranked, count: ranked.length })
  return [{ name: 'A tap that opens a ranking of 200 employees', value: await tap('确认', '.ranked-row'), limit: 150 }]
})

const today = new Date()
const bill = index => ({
  customerId: index + 1,
  name: `顾客${index}`,
  shopId: 1,
  departmentNo: 'BODY',
  stage: 'MEMBER',
  billId: index + 1,
  total: 68_000 + index,
  consumeTime: [today.getFullYear(), today.getMonth() + 1, today.getDate()],
  detail: [
    { itemName: '深层补水护理', num: 100, kpi: 48_000 },
    { itemName: '肩颈舒缓', num: 200, kpi: 20_000 },
  ],
})
/**
 * The total is the sum of the 60 bills: 60 × 68,000 + (0 + 1 + … + 59) = 4,080,000 + 1,770. It has
 * to change along with their number or amounts.
 */
const cash = { total: 4_081_770, detail: [{ detail: Array.from({ length: 60 }, (_, index) => bill(index)) }] }

const measureStatement = visit('/_/as/13800000002', async ({ page, tap, replyTo }) => {
  await replyTo('daily_kpi_flow', { content: [{ cash }] })
  await page.locator('.kpi-tile').first().tap()
  await page.locator('.figure-section').first().waitFor()
  return [{ name: 'A tap that shows the 60 bills behind a figure', value: await tap(/^现金 ?明细$/, '.entry-card'), limit: 150 }]
})

export const measure = [measureRanking, measureStatement]
