import type { ConsoleMessage, FrameLocator, Page, Route } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Person } from '../tools/steps/merchant.mjs'
import { fillSignIn, personOf } from './support/app'
import { expect, getPhone, test } from './support/phone'

/** Tests of the web app in the phone app, on a simulated phone. */

const packageShown = (page: Page) =>
  page
    .frames()
    .map(frame => /\/hybrid\/html\/([^/-]+)/.exec(frame.url())?.[1])
    .find(Boolean)

const isInstallation = (line: ConsoleMessage, version: string) => new RegExp(`installed .*/${version}`).test(line.text())

/**
 * Sends the app to the background, where it looks for an update. Does so again if nothing is installed, because the app doesn't look
 * while an earlier update is running.
 */
async function checkForUpdate(page: Page, version: string) {
  let isInstalled = false
  page.on('console', line => (isInstalled ||= isInstallation(line, version)))
  await expect(async () => {
    await getPhone(page).tap('Lock')
    try {
      await expect.poll(() => isInstalled, { timeout: 5000 }).toBe(true)
    } finally {
      await getPhone(page).tap('Unlock')
    }
  }).toPass({ timeout: 30_000 })
}

async function signIn(webView: FrameLocator, person: Person) {
  await fillSignIn(webView, person)
  await webView.getByRole('button', { name: '登录' }).click()
  await expect(webView.getByRole('heading', { name: person.name })).toBeVisible()
}

test('updates don’t interrupt the user and can’t break the app', async ({ page, phoneUrl, merchant, offer }) => {
  await page.goto(phoneUrl)
  const { webView, tap } = getPhone(page)
  const adviser = personOf(merchant, 'Adviser')
  const mobile = webView.getByPlaceholder('请输入员工账号')

  await mobile.fill(adviser.mobile)
  await offer('second')
  await checkForUpdate(page, 'second')
  expect(packageShown(page)).toBe('dist')
  await expect(mobile).toHaveValue(adviser.mobile)

  await signIn(webView, adviser)
  await tap('Close the app', 'Open the app')
  const name = webView.getByRole('heading', { name: adviser.name })
  await expect(name).toBeVisible()
  expect(packageShown(page)).toBe('second')

  await offer('third')
  await page.getByText('slow', { exact: true }).click()
  await tap('Close the app', 'Open the app')
  await expect(webView.getByText(/^\d+\.00%$/)).toBeVisible()
  await tap('Close the app', 'Open the app')
  await expect(name).toBeVisible()
  expect(packageShown(page)).toBe('second')

  await page.getByText('none', { exact: true }).click()
  await tap('Close the app', 'Open the app')
  await expect(name).toBeVisible()
  const retry = webView.getByRole('button', { name: '重试' })
  await expect(retry.first()).toBeVisible()
  await page.getByText('fast', { exact: true }).click()
  await expect(retry).toHaveCount(0)
  await expect(webView.getByText('今日 +').first()).toBeVisible()
  await expect(webView.getByText('私域消息')).toBeVisible()
})

test('the app starts despite a failing upgrade server or a broken release', async ({ page, phoneUrl, offer }) => {
  await page.goto(phoneUrl)
  const { webView, tap } = getPhone(page)
  const form = webView.getByPlaceholder('请输入员工账号')
  await expect(form).toBeVisible()

  const illnesses: ((route: Route) => unknown)[] = [
    route => route.fulfill({ status: 500 }),
    route => route.fulfill({ contentType: 'text/html', body: '<h1>Welcome to our Wi-Fi</h1>' }),
    route => route.abort('connectionreset'),
    () => 'silence',
  ]
  for (const illness of illnesses) {
    await page.route('**/getAppVersion', illness)
    await tap('Close the app', 'Open the app')
    await expect(form).toBeVisible()
    await page.unroute('**/getAppVersion')
  }

  await offer('broken', 'index')
  await checkForUpdate(page, 'broken')
  await tap('Close the app', 'Open the app')
  await expect.poll(() => packageShown(page)).toBe('broken')
  const again = page.waitForEvent('console', line => isInstallation(line, 'broken'))
  await tap('Close the app', 'Open the app')
  await expect(form).toBeVisible()
  expect(packageShown(page)).toBe('dist')

  await again
  await tap('Close the app', 'Open the app')
  await expect.poll(() => packageShown(page)).toBe('broken')
  await tap('Lock', 'Unlock')
  await expect(form).toBeVisible()
  expect(packageShown(page)).toBe('dist')

  await offer('mended')
  await checkForUpdate(page, 'mended')
  await tap('Close the app', 'Open the app')
  await expect(form).toBeVisible()
  expect(packageShown(page)).toBe('mended')
})

test('a release without a working home page is replaced by the previous one after the sign-in', async ({
  page,
  phoneUrl,
  merchant,
  offer,
}) => {
  await page.goto(phoneUrl)
  const { webView, tap } = getPhone(page)
  const form = webView.getByPlaceholder('请输入员工账号')
  await expect(form).toBeVisible()
  await offer('homeless', 'home')
  await checkForUpdate(page, 'homeless')

  for (let starts = 0; starts < 2; starts++) {
    await tap('Close the app', 'Open the app')
    await expect(form).toBeVisible()
    expect(packageShown(page)).toBe('homeless')
  }
  await tap('Lock', 'Unlock')
  const adviser = personOf(merchant, 'Adviser')
  await fillSignIn(webView, adviser)
  const opening = page.waitForEvent('console', line => line.text().includes('homeOpening'))
  await webView.getByRole('button', { name: '登录' }).click()
  await opening
  expect(packageShown(page)).toBe('homeless')
  await tap('Close the app', 'Open the app')
  await expect(webView.getByRole('heading', { name: adviser.name })).toBeVisible()
  expect(packageShown(page)).toBe('dist')
})

test('the page can use the phone’s back key, pictures and push messages', async ({ page, phoneUrl, merchant }) => {
  await page.goto(phoneUrl)
  const { webView, tap } = getPhone(page)
  await signIn(webView, personOf(merchant, 'Adviser'))
  await webView.locator('body').evaluate(() => void (location.hash = '#/pagesD/dashboard/mine/index'))

  await webView.getByText('修改密码').click()
  await webView.getByRole('button', { name: '发送验证码' }).click()
  const captcha = webView.getByText('向右拖动滑块完成拼图')
  await expect(captcha).toBeVisible()
  await tap('Back')
  await expect(captcha).toBeHidden()
  await expect(webView.getByPlaceholder('请输入验证码')).toBeVisible()
  await tap('Back')
  await expect(webView.getByPlaceholder('请输入验证码')).toBeHidden()

  await webView.getByText('头像').click()
  await webView.getByRole('button', { name: '确认' }).click()
  await tap('从相册选择', '允许', 'Portrait', '完成')
  await expect(webView.getByText('修改成功')).toBeVisible()

  await page.getByText('ask before opening its page').click()
  await tap('Send the push')
  await expect(webView.getByText('您今天有新的待办事项')).toBeVisible()
  await webView.getByRole('button', { name: '稍后再看' }).click()
  const mine = webView.getByText('头像')
  await expect(mine).toBeVisible()

  const push = { title: '服务日志提醒', text: '周雅琴提醒您填写服务日志', from: 0 as const }
  expect(await controlsAt(merchant.url).sendPush({ mobile: personOf(merchant, 'Adviser').mobile, push })).toBe(1)
  await expect(webView.getByText(push.text)).toBeVisible()
  await webView.getByRole('button', { name: '稍后再看' }).click()

  await tap('Lock', 'Send the push')
  await page.getByRole('button', { name: '待办提醒' }).click()
  await expect(mine).toBeHidden()
})
