import { visit } from '../steps/visit.mjs'

export const measure = visit('/_/as/13800000004?to=/#/pagesG/more/beauticianPhase', async ({ page, tap, type }) => {
  await page.getByRole('button', { name: /^月份/ }).tap()
  await page.getByRole('button', { name: '下一年' }).tap()
  await page.getByRole('button', { name: '12月', exact: true }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  const customer = page.getByRole('button', { name: /^制定计划，/ }).first()
  await customer.waitFor()
  // Waits until the code of the sheet has loaded in the background.
  await page.waitForTimeout(3000)
  const name = await customer.getAttribute('aria-label')
  return [
    { name: 'A tap that opens the plan of a customer', value: await tap(name, '.customer-plan'), limit: 150 },
    { name: 'A letter typed in the plan', value: await type('项目原因', '[aria-label="项目原因"]'), limit: 50 },
  ]
})
