import { expect, test, type FrameLocator, type Page } from '@playwright/test'
import { startMerchant, type Merchant } from '../tools/steps/merchant.mjs'
import { makePackage, publish } from '../tools/steps/phone-package.mjs'
import { startPhone } from '../tools/steps/phone.mjs'

/** The web app inside the phone app, as staff have it, with the panel as the rest of the phone. */

let merchant: Merchant
let phone: { url: string; stop(): void }
let settings: string

test.beforeAll(async () => {
  merchant = await startMerchant({ PORT: '0' })
  settings = await (await fetch(`${merchant.url}/settings.js`)).text()
  const shipped = await makePackage({ settings, version: 'shipped' })
  publish(shipped)
  phone = await startPhone({ shipped, upgradeServerUrl: `${merchant.url}/upgrade` })
})

test.afterAll(async () => {
  phone?.stop()
  await merchant?.stop()
})

const panel = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const webApp = (page: Page): FrameLocator => page.frameLocator('iframe[title=Quorvia]').frameLocator('.web-app iframe')
const packageShown = (page: Page) =>
  page.frames().map(frame => /\/hybrid\/html\/([^/]+)\//.exec(frame.url())?.[1]).find(Boolean)

async function restart(page: Page) {
  await panel(page, 'Close the app').click()
  await panel(page, 'Open the app').click()
}

const offer = async (version: string) => publish(await makePackage({ settings, version }))

test('an adviser signs in, and updates neither disturb her nor can they break the app', async ({ page }) => {
  await page.goto(phone.url)
  const app = webApp(page)
  const form = app.getByPlaceholder('请输入员工账号')
  const { mobile, password, name } = merchant.people.find(({ title }) => title === 'Adviser')!

  await offer('second')
  await form.fill(mobile)
  const installed = page.waitForEvent('console', line => /installed .*second\.zip/.test(line.text()))
  await panel(page, 'Lock').click()
  await installed
  await panel(page, 'Unlock').click()
  expect(packageShown(page)).toBe('dist')
  await expect(form).toHaveValue(mobile)

  await app.getByPlaceholder('请输入登录密码').fill(password)
  await app.getByText('请同意').click()
  await app.getByRole('button', { name: '登录' }).click()
  await expect(app.getByText(name)).toBeVisible()

  await restart(page)
  await expect(app.getByText(name)).toBeVisible()
  expect(packageShown(page)).toBe('second')

  await offer('third')
  await page.getByLabel('slow').check()
  await restart(page)
  await expect(app.getByText(/^\d+\.00%$/)).toBeVisible()
  await restart(page)
  await expect(app.getByText(name)).toBeVisible()
  expect(packageShown(page)).toBe('second')

  await page.getByLabel('Network').uncheck()
  await restart(page)
  await expect(app.getByText(name)).toBeVisible()
})
