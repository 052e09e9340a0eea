import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, fenIn, openCustomer, personOf, signIn, test } from './support/app'

test('a sale appears on the open pages of all employees with the same amount', async ({ browser, merchant }) => {
  const beautician = personOf(merchant, 'Beautician')
  const { sell } = controlsAt(merchant.url)
  const customer = await sell({ ...beautician, amount: 10_000 })

  async function openHome(title: string) {
    const page = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
    await signIn(page, personOf(merchant, title))
    return page
  }
  const [statement, targets, customerPage] = (await Promise.all(['Beautician', 'Shop owner', 'Shop owner'].map(openHome))) as [
    Page,
    Page,
    Page,
  ]
  await statement.locator('.kpi-tile').first().click()
  await targets.getByText('目标', { exact: true }).first().click()
  await openCustomer(customerPage, customer)

  const ofEmployee = {
    statement: statement
      .locator('.figure-section')
      .filter({ has: statement.getByRole('button', { name: /^现金( 明细)?$/ }) })
      .locator('.value'),
    targets: targets.getByRole('row', { name: beautician.name }),
  }
  const ofCustomer = customerPage.locator('.figures li', { hasText: '现金总额' })
  for (const place of [...Object.values(ofEmployee), ofCustomer]) await expect(place).toContainText(/\d/)
  const [before, paidBefore] = [await fenIn(ofEmployee.statement), await fenIn(ofCustomer)]

  await sell({ ...beautician, amount: 123_456 })
  for (const [name, place] of Object.entries(ofEmployee)) await expect.poll(() => fenIn(place), name).toBe(before + 123_456)
  await expect.poll(() => fenIn(ofCustomer)).toBe(paidBefore + 123_456)
})
