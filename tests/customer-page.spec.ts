import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

/** Rows of the list, except customers named in the README, which must not change. */
const rowsOf = (page: Page) => page.locator('.refresh-list button.card').filter({ hasNotText: /顾清|江映雪/ })

test('a customer is opened from the list and changed; the list keeps its position and shows the change', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page
    .getByRole('button', { name: /会员 \d+/ })
    .first()
    .click()
  const rows = page.locator('.refresh-list button.card')
  await rows.nth(8).scrollIntoViewIfNeeded()
  // the list renders only rows near the visible part, so their indexes change
  const unclassified = rows.filter({ hasNotText: '敏' }).nth(5)
  const row = rows.filter({ hasText: (await unclassified.locator('small').textContent())! })
  const name = await row.locator('b').textContent()
  const place = await row.evaluate(element => element.getBoundingClientRect().top)
  await row.click()

  await test.step('remark', async () => {
    await page.locator('button.remark').click()
    await page.getByRole('textbox').last().fill('下次带女儿来')
    await page.getByRole('button', { name: '保存' }).last().click()
    await expect(page.getByText('下次带女儿来')).toBeVisible()
  })
  await test.step('class', async () => {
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

test('customer data is edited field by field, and a mobile number that is already used is rejected', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page
    .getByRole('button', { name: /会员 \d+/ })
    .first()
    .click()
  const rows = rowsOf(page)
  const mobileOfAnother = await rows
    .nth(1)
    .getByText(/^1\d{10}$/)
    .textContent()
  await rows.nth(0).click()
  await expect(page.getByRole('heading', { name: '资料', exact: true })).toBeVisible()
  await page.getByRole('button', { name: '更多' }).last().click()
  await page.getByText('编辑资料').click()
  const layer = page.getByRole('dialog', { name: '编辑资料' })
  const field = (name: string) => layer.getByRole('button', { name: new RegExp(`^${name}`) })

  await test.step('name', async () => {
    await field('姓名').click()
    await page.getByRole('textbox').last().fill('林小雨')
    await page.getByRole('button', { name: '保存' }).last().click()
    await expect(field('姓名')).toContainText('林小雨')
  })
  await test.step('gender', async () => {
    const other = (await field('性别').innerText()).includes('女') ? '男' : '女'
    await field('性别').click()
    await page.getByRole('dialog').last().getByText(other, { exact: true }).click()
    await expect(field('性别')).toContainText(other)
  })
  await test.step('lunar birthday', async () => {
    await layer.getByRole('button', { name: /（.历）/ }).click()
    const sheet = page.getByRole('dialog', { name: '选择日期' })
    await sheet.getByText('阴历').click()
    await sheet.getByRole('button', { name: '确定' }).click()
    await expect(layer.getByRole('button', { name: '（阴历）' })).toBeVisible()
  })
  await test.step('beautician', async () => {
    await field('美容师').click()
    const sheet = page.getByRole('dialog', { name: '顾客分配' })
    await sheet.getByRole('checkbox', { name: '移除分配的美容师' }).click()
    await sheet.getByRole('button', { name: '确定' }).click()
    await expect(field('美容师')).toContainText('未选择')
  })
  await test.step('a mobile number that is already used', async () => {
    await field('手机号').click()
    await page.getByRole('textbox').last().fill(mobileOfAnother!)
    await page.getByRole('button', { name: '保存' }).last().click()
    await expect(page.getByText('该手机号码已经被使用')).toBeVisible()
  })
})

test('two employees assign beauticians to a customer at the same time, and both assignments stay', async ({ page, browser, merchant }) => {
  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  const pages = [page, other]
  for (const each of pages) {
    await signIn(each, personOf(merchant, 'Shop owner'))
    await openCustomer(each, '13900000004')
    await each.getByRole('button', { name: '编辑', exact: true }).click()
    await each.getByRole('button', { name: /^美容师/ }).click()
  }
  const [names, others] = pages.map(each =>
    each.getByRole('dialog', { name: '顾客分配' }).getByRole('region', { name: '美容师' }).getByRole('checkbox'),
  )
  const free = await names!.filter({ hasNotText: '移除' }).and(page.locator('[aria-checked=false]')).allInnerTexts()
  for (const [at, list] of [names!, others!].entries()) {
    await list.filter({ hasText: free[at] }).click()
    await pages[at]!.getByRole('button', { name: '确定' }).click()
    await expect(pages[at]!.getByRole('dialog', { name: '顾客分配' })).toBeHidden()
  }
  for (const name of free.slice(0, 2)) await expect(page.getByRole('button', { name: /^美容师/ })).toContainText(name)
})

test('an adviser assigns beauticians but not advisers, restores an invalid customer, and then gives the customer away', async ({
  page,
  merchant,
}) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page
    .getByRole('button', { name: /会员 \d+/ })
    .first()
    .click()
  await rowsOf(page).nth(3).click()
  await page.getByRole('button', { name: '编辑', exact: true }).click()
  const layer = page.getByRole('dialog', { name: '编辑资料' })
  await expect(layer.getByRole('button', { name: /^美容师/ })).toBeVisible()
  await expect(layer.getByRole('button', { name: /^顾问/ })).toBeHidden()
  await page.goBack()

  const choose = async (entry: string) => {
    await page.getByRole('button', { name: '更多' }).last().click()
    await page.getByRole('button', { name: entry }).click()
    await page.getByRole('button', { name: '确定' }).last().click()
  }
  const tags = page.getByRole('button', { name: '设置标签' })
  await choose('设置无效客')
  await expect(page.getByText('无效客', { exact: true })).toBeVisible()
  await expect(tags).toBeHidden()
  await expect(page.getByRole('button', { name: /备注/ })).toBeDisabled()
  await choose('恢复无效客')
  await expect(tags).toBeVisible()

  await page.getByRole('button', { name: '编辑', exact: true }).click()
  await layer.getByRole('button', { name: /^美容师/ }).click()
  await page.getByRole('checkbox', { name: '移除分配的顾问' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('该顾客已不由您负责')).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).click()
  await page.waitForURL(/memberList/)
})

test('on a slow connection the chosen tab stays open, and a record that could not be reloaded after a change says so', async ({
  page,
  merchant,
}) => {
  const controls = controlsAt(merchant.url)
  const customerRecord = '?id='
  // No event about the change arrives, which would also reload the record.
  await page.routeWebSocket(/api\/socket/, () => undefined)
  await signIn(page, personOf(merchant, 'Head office'))
  await controls.delayNext({ path: customerRecord, ms: 1500 })
  await openCustomer(page, '13900000013')
  await page.getByRole('button', { name: '现金总额' }).click()
  await expect(page.getByRole('tab', { name: '资产' })).toBeVisible()
  await expect(page.getByRole('heading', { name: '购买记录' })).toBeVisible()

  await page.getByRole('tab', { name: '资料' }).click()
  await page.locator('button.remark').click()
  await page.getByRole('textbox').last().fill('下次带女儿来')
  // The record is loaded before the change, to check the remark, and again after the response.
  await page.route(/is_patch/, async route => {
    await page.route(/customer\/\d+\?id=/, load => load.abort())
    await route.fallback()
  })
  await page.getByRole('button', { name: '保存' }).click()
  const retry = page.getByRole('button', { name: '资料可能不是最新' })
  await expect(retry).toBeVisible()
  await page.unrouteAll()
  await retry.click()
  await expect(page.getByRole('button', { name: '下次带女儿来' })).toBeVisible()
})

test('on a desktop the figures can be scrolled by dragging with the mouse, which doesn’t open them', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openCustomer(page, '13900000011')
  const last = page.getByRole('button', { name: /预约到店率/ })
  await expect(last).not.toBeInViewport()
  const { x, y } = (await page.getByRole('button', { name: /消耗总额/ }).boundingBox())!
  await page.mouse.move(x + 20, y + 20)
  await page.mouse.down()
  await page.mouse.move(x - 500, y + 20, { steps: 5 })
  await page.mouse.up()
  await expect(last).toBeInViewport()
  await page.getByRole('button', { name: /消费次数/ }).click()
  await expect(page.getByRole('heading', { name: '购买记录' })).toBeVisible()
})
