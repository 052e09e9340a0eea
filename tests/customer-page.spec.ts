import { expect, personOf, signIn, test } from './support/app'

test('a customer is opened from the list and changed; the list keeps its place and shows what changed', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page.getByRole('button', { name: /会员 \d+/ }).first().click()
  const rows = page.locator('.refresh-list button.card')
  await rows.nth(8).scrollIntoViewIfNeeded()
  const row = rows.nth(8)
  const name = await row.locator('b').textContent()
  const place = await row.evaluate(element => element.getBoundingClientRect().top)
  await row.click()

  await test.step('her remark', async () => {
    await page.getByRole('button', { name: '为TA添加备注' }).click()
    await page.getByRole('textbox').last().fill('下次带女儿来')
    await page.getByRole('button', { name: '保存' }).last().click()
    await expect(page.getByText('下次带女儿来')).toBeVisible()
  })
  await test.step('her class', async () => {
    await page.getByRole('button', { name: '更多' }).last().click()
    await page.getByText('设置会员分类').click()
    await page.getByRole('checkbox', { name: '敏感肌' }).click()
    await page.getByRole('button', { name: '确定' }).last().click()
    await expect(page.getByRole('heading', { name: '设置会员分类' })).toBeHidden()
  })
  await page.goBack()
  await expect(row.locator('b')).toHaveText(name!)
  await expect(row).toContainText('敏')
  expect(await row.evaluate(element => element.getBoundingClientRect().top)).toBeCloseTo(place, 0)
})
