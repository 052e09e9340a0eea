import type { Page } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'

test('a beautician finishes her to-dos without leaving the panel, and home shows how many are left', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  const section = page.locator('.todo-section')
  const left = async () => Number((await section.innerText()).match(/待办\s*(\d+)/)?.[1])
  await expect.poll(left).toBeGreaterThan(3)
  const before = await left()

  await section.getByText('更多').click()
  await page.locator('[role=listitem] .todo-row button.text').first().click()
  const seen = new Set<string>()
  for (const feedback of ['电话没接，明天再打', '约了周五下午', '下次带女儿来']) {
    await page.getByRole('button', { name: '完成该事项' }).click()
    const customer = page.locator('.who b').last()
    seen.add(await customer.innerText())
    await page.getByRole('textbox', { name: '内容' }).fill(feedback)
    await page.getByRole('button', { name: '保存' }).click()
    await page.getByText('下一条').click()
    await expect(page.getByText(feedback)).toBeHidden()
  }
  expect(seen.size, 'customers').toBeGreaterThan(1)

  await page.goBack()
  await expect(page.getByRole('button', { name: '完成该事项' })).toBeHidden()
  await page.goBack()
  await expect.poll(left).toBe(before - 3)
})

test('a to-do that was added beside another one appears in the list', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await page.locator('.todo-section').getByText('更多').click()
  await page.locator('[role=listitem] .todo-row button.text').first().click()
  await page.getByRole('button', { name: '新增事项' }).click()
  const form = page.getByRole('dialog', { name: '新增事项' })
  await expect(form).toContainText('当天已有')
  await form.getByRole('radio', { name: '电话' }).click()
  await form.getByRole('textbox').first().fill('问她喜欢哪种茶')
  await form.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('新增成功')).toBeVisible()
  await expect(page.locator('.todo-row').getByText('问她喜欢哪种茶')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a to-do whose response was lost is finished on all phones, and a colleague’s unsaved input stays', async ({
  browser,
  page,
  merchant,
}) => {
  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  for (const [phone, title] of [
    [page, 'Beautician'],
    [other, 'Adviser'],
  ] as const) {
    await signIn(phone, personOf(merchant, title))
    await phone.locator('.todo-section').getByText('更多').click()
    await phone.locator('[role=listitem] .todo-row').first().waitFor()
  }
  const name = await page.locator('[role=listitem] .todo-row b').first().innerText()
  const rows = (phone: Page) => phone.locator('[role=listitem] .todo-row', { hasText: name })
  const before = await rows(other).count()
  for (const phone of [page, other]) {
    await rows(phone).first().locator('button.text').click()
    await phone.getByRole('button', { name: '完成该事项' }).click()
    await phone.getByRole('textbox', { name: '内容' }).fill('约了周五下午')
  }
  await page.route(/action\/\d+\?.*is_patch/, route => route.fetch().then(() => route.abort()), { times: 2 })
  await page.getByRole('button', { name: '保存' }).click()
  for (const phone of [page, other]) await expect(phone.locator('.info-row', { hasText: '事项状态' })).toContainText('已完成')
  await expect(other.getByRole('textbox', { name: '内容' })).toHaveValue('约了周五下午')
  await expect(rows(other)).toHaveCount(before - 1)
})

test('an event is followed up, finished and reopened', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.locator('.event-tiles').getByRole('button', { name: '长时间未到店' }).first().click()
  await page.locator('.list-card').first().getByRole('button', { name: /^顾客/ }).click()
  await expect(page.getByText('到店周期')).toBeVisible()
  await page.goBack()
  await page.locator('.list-card button.title').first().click()
  await page.getByRole('button', { name: '+跟进' }).click()
  await page.getByRole('textbox').last().fill('电话里说下周过来')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByRole('button', { name: '保存' })).toBeHidden()
  await expect(page.getByText('电话里说下周过来').last()).toBeVisible()
  await page.getByRole('button', { name: '完成该事件' }).click()
  await page.getByRole('button', { name: '完成该事件' }).last().click()
  await page.getByText('确定', { exact: true }).click()
  const state = page.locator('.info-row', { hasText: '状态' })
  await expect(state).toContainText('已完成')
  await page.getByRole('button', { name: '更多' }).last().click()
  await page.getByText('回退为待完成状态').click()
  await page.getByText('确定', { exact: true }).click()
  await expect(state).toBeHidden()
  await page.locator('.list-card button.title').first().click()
  await expect(state).toContainText('未完成')
  await expect(page.getByText('电话里说下周过来').last()).toBeVisible()
})

test('event counts match the selected department and are updated on return', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  const figure = page.locator('.event-tiles').getByRole('button', { name: '长时间未到店' })
  await expect(figure).toContainText(/\d/)
  const ofShop = await figure.innerText()
  await page.locator('.section-card').filter({ has: figure }).locator('.section-shops').click()
  await page.getByText('养生部', { exact: true }).click()
  await page.getByText('确定', { exact: true }).click()
  await expect(figure).not.toHaveText(ofShop)
  await expect(figure).toContainText(/\d/)
  const ofDepartment = parseInt(await figure.innerText())
  const listed = page.waitForResponse(/event_list/).then(response => response.json())
  await figure.click()
  expect((await listed).count).toBe(ofDepartment)
  await page.goBack()
  await page.getByText('顾客', { exact: true }).first().click()
  await expect(page.getByText('总会员数')).toBeVisible()
  const counted = page.waitForResponse(/event_num/)
  await page.goBack()
  await counted
})
