import type { Page } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'

const openTargets = (page: Page) => page.getByText('目标', { exact: true }).first().click()

async function chooseNextMonth(page: Page) {
  await page.getByRole('button', { name: /^月份/ }).last().click()
  const now = new Date()
  if (now.getMonth() === 11) await page.getByRole('button', { name: '下一年' }).click()
  await page.getByRole('button', { name: `${((now.getMonth() + 1) % 12) + 1}月`, exact: true }).click()
  await page.getByRole('button', { name: '确认' }).click()
}

test('an owner sets next month’s targets although the network fails, and a beautician opens hers from the notification', async ({
  browser,
  page,
  merchant,
}) => {
  const { name } = personOf(merchant, 'Beautician')
  await signIn(page, personOf(merchant, 'Shop owner'))
  await openTargets(page)
  await expect(page.getByRole('button', { name })).toBeVisible()
  await chooseNextMonth(page)
  await page.getByRole('button', { name: '设置目标' }).click()

  const cash = page.getByRole('textbox', { name: `${name} 现金` })
  const services = page.getByRole('textbox', { name: `${name} 消耗` })
  await cash.fill('30000')
  await services.fill('0')
  await page.getByRole('button', { name: '确定保存' }).click()
  await expect(page.getByText(`${name} 的 消耗 目标必须是大于0的正整数`)).toBeVisible()
  await services.fill('12000')
  await page.context().setOffline(true)
  await page.getByRole('button', { name: '确定保存' }).click()
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await expect(cash).toHaveValue('30000')
  await page.context().setOffline(false)
  await page.goBack()
  await page.getByRole('button', { name: '取消' }).last().click()
  await page.getByRole('button', { name: '确定保存' }).click()
  await expect(page.getByText('保存成功！')).toBeVisible()
  await expect(page.getByRole('row', { name }).getByText('目标 30000')).toBeVisible()

  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  await signIn(other, personOf(merchant, 'Beautician'))
  await other.getByText('动态', { exact: true }).first().click()
  await other.waitForURL(/pushMore/)
  await other
    .getByText(/为您设置了\d+月的目标/)
    .filter({ visible: true })
    .first()
    .click()
  await expect(other.getByText('目标 30,000')).toBeVisible()
  await expect(other.getByRole('button', { name: '设置目标' })).toBeHidden()
})

test('figures of the previous month are never shown for the new one, and the selected columns are kept', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await openTargets(page)
  const row = page.locator('.targets-table tbody tr')
  await row.first().waitFor()

  await page.getByRole('button', { name: '自定义列' }).click()
  await page.getByRole('checkbox', { name: '现金' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('columnheader', { name: '现金' })).toBeHidden()
  await page.reload()
  await expect(page.getByRole('columnheader', { name: '消耗' })).toBeVisible()
  await expect(page.getByRole('columnheader', { name: '现金' })).toBeHidden()

  await page.route(/shop_kpi/, route => route.abort())
  await chooseNextMonth(page)
  await expect(page.getByRole('button', { name: '重试' })).toBeVisible()
  await expect(row).toHaveCount(0)
  await page.unroute(/shop_kpi/)
  await page.getByRole('button', { name: '重试' }).click()
  await expect(page.getByText('重试')).toBeHidden()
})

test('if the merchant’s configuration doesn’t load, the page says so and can be tried again', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.route(/\/metadata\?/, route => route.abort())
  await openTargets(page)
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await page.unroute(/\/metadata\?/)
  const retry = page.getByRole('button', { name: '重试' })
  await expect(async () => {
    // Another part of the page may have loaded the configuration.
    if (await retry.isVisible()) await retry.click({ timeout: 500 })
    await expect(page.locator('.targets-table tbody tr').first()).toBeVisible({ timeout: 500 })
  }).toPass()
})
