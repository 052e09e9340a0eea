import { visit } from '../steps/visit.mjs'

export const measure = visit('/_/as/13800000004?to=/#/pagesD/dashboard/todoMore/index', async ({ page, tap }) => {
  const first = await tap(/剩余权益低|长时间未到店|节日问候/, '.full-layer .who')
  await page.getByRole('button', { name: '完成该事项' }).tap()
  await page.getByRole('textbox', { name: '内容' }).fill('已联系')
  await page.getByRole('button', { name: '保存' }).tap()
  // Waits for a button that only unfinished to-dos have, so that the finished one doesn't end the measurement.
  const next = await tap('下一条', '.full-layer .page-foot .primary')
  return [
    { name: 'A tap that opens a to-do, the whole day behind it', value: first, limit: 150 },
    { name: 'A tap on "下一条" to the next customer', value: next, limit: 100 },
  ]
})
