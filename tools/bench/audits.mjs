import { measureTap } from '../steps/measure.mjs'
import { twoFrames, visit } from '../steps/visit.mjs'

const [staff, templates] = [200, 20]
const counts = ['ALL', 'CUSTOMER_TIMES', ...Array.from({ length: templates }, (_, place) => `TEMPLATE_${place}`)]
const countsOf = row => counts.map((code, place) => ({ logTplCode: code, logTplName: `日志${place}`, count: (row * place) % 90 }))
const content = {
  count: countsOf(staff),
  data: Array.from({ length: staff }, (_, row) => ({ userId: row, userNo: `${row}`, userName: `美容师${row}`, detailList: countsOf(row) })),
}

export const measure = visit('/_/as/13800000002?to=/#/pagesA/audit/auditTodo', async ({ page, scroll, replyTo }) => {
  await replyTo('customer_log_summary', { content })
  await page.locator('.table-row').first().waitFor()
  // Waits until the code of the next page has loaded in the background.
  await page.waitForTimeout(3000)
  const opening = await measureTap(page, page.getByRole('tab', { name: '日志' }), '.annotations ~ .staff .table-row')
  const down = await scroll()
  return [
    { name: 'A tap that opens the audit of 200 staff by 20 templates', value: opening, limit: 250 },
    { name: 'A frame while that table scrolls', value: down, limit: twoFrames },
  ]
})
