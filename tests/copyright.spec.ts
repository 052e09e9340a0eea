import { expect, test } from './support/app'

test('the agreements can be read before signing in, even if their host has none', async ({ page }) => {
  await page.goto('/')
  await page.getByPlaceholder('请输入员工账号').fill('13800000001')
  for (const name of ['用户协议', '隐私政策']) {
    await page.getByRole('button', { name }).click()
    await expect(page.frameLocator('iframe').getByRole('heading', { name })).toBeVisible()
    await page.getByRole('button', { name: '返回' }).click()
  }
  await expect(page.getByPlaceholder('请输入员工账号')).toHaveValue('13800000001')

  await page.route('**/useragreement_app.html', route => route.fulfill({ status: 404 }))
  await page.getByRole('button', { name: '用户协议' }).click()
  await expect(page.getByRole('heading', { name: '行为规范' })).toBeVisible()
})
