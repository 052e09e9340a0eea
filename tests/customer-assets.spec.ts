import { expect, personOf, signIn, test } from './support/app'

test('an owner reads what a member has on her card and in her courses, notes something, and finds the bill of a use', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByRole('button', { name: '顾客', exact: true }).click()
  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  await page.getByRole('button', { name: '金卡与钻石卡顾客' }).click()
  await page.locator('.refresh-list button.card').first().click()
  await page.getByRole('tab', { name: '资产' }).click()
  const things = page.locator('.assets article')

  await test.step('her card', async () => {
    await expect(things.first()).toContainText(/[金石]卡.*卡金¥[\d,.]+/)
    await things.first().getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '编辑备注' }).click()
    await page.getByRole('textbox').last().fill('女儿也可以用这张卡')
    await page.getByRole('button', { name: '保存' }).last().click()
    await expect(things.first()).toContainText('女儿也可以用这张卡')
  })
  await test.step('her courses', async () => {
    await page.getByRole('button', { name: '套餐', exact: true }).click()
    const left = await things.first().locator('.count b').textContent()
    await things.first().getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '消耗记录' }).click()
    const history = page.getByRole('dialog', { name: '消耗记录' })
    await expect(history.getByRole('listitem').first()).toContainText(`余${left}次`)
    await history.getByRole('button', { name: '消耗' }).first().click()
    await expect(page.getByRole('dialog', { name: '单据明细' })).toContainText('使用')
  })
  await page.goBack()
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(things.first()).toBeVisible()
})
