import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

const rows = (page: Page) => page.locator('.person-row')

async function openInbox(page: Page) {
  await page.getByRole('button', { name: '私域消息' }).click()
  await expect(rows(page).first()).toBeVisible()
}

test('a new contact is accepted, linked to a customer and unlinked again', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await openInbox(page)
  const strip = page.locator('.friend-requests')
  const name = await strip.locator('.text b').innerText()
  const waiting = Number(await strip.locator('.num').innerText())
  // The second tap of a double tap hits the button of the next request.
  await strip.evaluate(element => {
    const tapAgain = () => element.querySelector<HTMLElement>('.agree')!.click()
    new MutationObserver(tapAgain).observe(element, { subtree: true, childList: true })
  })
  await strip.getByRole('button', { name: '同意' }).click()
  const row = rows(page).filter({ hasText: name })
  await expect(rows(page).first()).toContainText(name)
  await expect(strip).not.toContainText(name)

  await row.getByRole('button', { name: '绑定顾客档案' }).click()
  const search = page.getByRole('dialog', { name: '绑定顾客档案' })
  await search.getByRole('textbox').fill('江映雪')
  await search.getByRole('textbox').press('Enter')
  const found = page.getByRole('dialog', { name: '搜索结果' }).locator('button.card')
  const customer = await found.locator('b').innerText()
  await found.click()
  await expect(row).toContainText(customer)

  await row.getByRole('button', { name: customer }).click()
  await page.getByRole('button', { name: '解除绑定' }).click()
  await expect(row).not.toContainText(customer)
  await expect(row.getByRole('button', { name: '绑定顾客档案' })).toBeVisible()
  await expect(strip.locator('.num')).toHaveText(String(waiting - 1))
})

test('a refused contact stays refused although the response is lost', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await openInbox(page)
  const strip = page.locator('.friend-requests')
  const name = await strip.locator('.text b').innerText()
  await strip.getByRole('button', { name: '拒绝' }).click()
  await page.route(/contact_audit/, route => route.fetch().then(() => route.abort()), { times: 2 })
  const confirm = page.getByRole('dialog', { name: '拒绝理由' }).getByRole('button', { name: '确定' })
  await confirm.click()
  await expect(page.getByText('操作成功')).toBeVisible()
  await expect(confirm).toBeHidden()
  await expect(strip).not.toContainText(name)
})

test('a customer who writes moves to the top and is listed once', async ({ page, merchant }) => {
  const { mobile } = personOf(merchant, 'Beautician')
  await signIn(page, { mobile })
  await openInbox(page)
  const from = (
    await rows(page)
      .filter({ has: page.getByRole('button', { name: '绑定顾客档案' }) })
      .last()
      .locator('.name')
      .innerText()
  ).trim()
  await controlsAt(merchant.url).receiveTexts({ mobile, from, texts: ['<i>今天</i>有空吗'], isTwice: true })
  await expect(rows(page).first()).toContainText('<i>今天</i>有空吗')
  await expect(rows(page).first()).toContainText(from)
  await expect(rows(page).filter({ hasText: from })).toHaveCount(1)
})

test('a message that arrives while the chats are loading is included', async ({ page, merchant }) => {
  const { mobile } = personOf(merchant, 'Shop owner')
  const controls = controlsAt(merchant.url)
  await signIn(page, { mobile })
  await controls.delayNext({ path: 'wechat_session', ms: 1500 })
  const asked = page.waitForRequest(/wechat_session/)
  await page.getByRole('button', { name: '私域消息' }).click()
  await asked
  await page.waitForTimeout(500)
  await controls.receiveTexts({ mobile, from: '清扬婉兮', texts: ['刚刚写的'] })
  await expect(rows(page).first()).toContainText('刚刚写的')
})

test('when a chat is opened from a customer, the WeChat contact can be found among the friends', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await openCustomer(page, '13900000013')
  await expect(page.getByText('基本资料')).toBeVisible()
  await page.getByRole('button', { name: '聊天' }).click()
  await page.getByText('私域消息', { exact: true }).last().click()
  await page.getByRole('button', { name: '立即关联' }).click()
  const friends = page.locator('.bind-wechat')
  await friends.getByRole('textbox').fill('南风知我意')
  await expect(friends.locator('.person-row')).toHaveCount(1)
  await friends.getByRole('button', { name: '绑定顾客档案' }).click()
  await page.getByRole('dialog', { name: '确认绑定该顾客吗？' }).getByRole('button', { name: '确定' }).click()
  await expect(page.getByPlaceholder('输入消息')).toBeVisible()
  await page.goBack()
  await expect(friends.getByRole('button', { name: '江映雪' })).toBeVisible()
})
