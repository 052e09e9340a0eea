import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'

const rows = (page: Page) => page.locator('.person-row')

async function openInbox(page: Page) {
  await page.getByRole('button', { name: '私域消息' }).click()
  await expect(rows(page).first()).toBeVisible()
}

test('somebody new is accepted, linked to her record, and released again', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await openInbox(page)
  const strip = page.locator('.friend-requests')
  const name = await strip.locator('.text b').innerText()
  await strip.getByRole('button', { name: '同意' }).click()
  const row = rows(page).filter({ hasText: name })
  await expect(rows(page).first()).toContainText(name)
  await expect(strip).not.toContainText(name)

  await row.getByRole('button', { name: '绑定顾客档案' }).click()
  const search = page.getByRole('dialog', { name: '绑定顾客档案' })
  await search.getByRole('textbox').fill('10012003')
  await search.getByRole('textbox').press('Enter')
  const found = page.getByRole('dialog', { name: '搜索结果' }).locator('button.card')
  const customer = await found.locator('b').innerText()
  await found.click()
  await expect(row).toContainText(customer)

  await row.getByRole('button', { name: customer }).click()
  await page.getByRole('button', { name: '解除绑定' }).click()
  await expect(row).not.toContainText(customer)
  await expect(row.getByRole('button', { name: '绑定顾客档案' })).toBeVisible()
})

test('whoever writes comes to the top, once', async ({ page, merchant }) => {
  const { mobile } = personOf(merchant, 'Beautician')
  await signIn(page, { mobile })
  await openInbox(page)
  const from = (await rows(page).filter({ has: page.getByRole('button', { name: '绑定顾客档案' }) }).last().locator('.name').innerText()).trim()
  await controlsAt(merchant.url).write({ mobile, from, texts: ['<i>今天</i>有空吗'], isTwice: true })
  await expect(rows(page).first()).toContainText('<i>今天</i>有空吗')
  await expect(rows(page).first()).toContainText(from)
  await expect(rows(page).filter({ hasText: from })).toHaveCount(1)
})

test('a message that comes while the chats are on their way is there with them', async ({ page, merchant }) => {
  const { mobile } = personOf(merchant, 'Shop owner')
  const controls = controlsAt(merchant.url)
  await signIn(page, { mobile })
  await controls.delayNext({ path: 'wechat_session', ms: 1500 })
  const asked = page.waitForRequest(/wechat_session/)
  await page.getByRole('button', { name: '私域消息' }).click()
  await asked
  await page.waitForTimeout(500)
  await controls.write({ mobile, from: '清扬婉兮', texts: ['刚刚写的'] })
  await expect(rows(page).first()).toContainText('刚刚写的')
})
