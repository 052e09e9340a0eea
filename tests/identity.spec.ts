import type { BrowserContext, Frame, FrameLocator, Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Merchant } from '../tools/steps/merchant.mjs'
import { expect, fillSignIn, personOf, pullDown, signIn, test } from './support/app'

const enter = { name: '登录', exact: true }
const person = (page: Page | Frame) => page.locator('.person')

async function signInByForm(page: Page | FrameLocator, who: { mobile: string; password: string }) {
  await fillSignIn(page, who)
  await page.getByRole('button', enter).click()
}

/** Waits until the token has expired and sends a request, which renews it. */
async function renewExpiredToken(page: Page | Frame, merchant: Merchant, who: { mobile: string }) {
  await controlsAt(merchant.url).expireTokens(who)
  await page.evaluate(() => void (location.hash = '#/pagesD/dashboard/mine/versionList'))
}

const stored = (page: Page | Frame) => page.evaluate(() => JSON.parse(localStorage.QYR_CRM_metadata).val.user?.name as string | undefined)

/** Opens a page with WeCom's user agent in the same browser storage. */
async function openWecom(context: BrowserContext, address: string) {
  const page = await context.newPage()
  await page.addInitScript({ path: 'merchant/simulated-wecom/wecom-client.js' })
  await page.goto(address)
  return page
}

test('users signed in by mobile, through another system and in WeCom stay separate in one browser after their tokens expire', async ({
  page,
  context,
  merchant,
}) => {
  const [roles, framed, ofWecom, owner] = ['Two merchants', 'Beautician', 'Adviser', 'Shop owner'].map(title => personOf(merchant, title))
  const app = `${merchant.frameUrl}/app/index.html`
  const known = page.getByText('6.2.1')

  await page.goto(app)
  await signInByForm(page, roles!)
  await page.getByRole('button', { name: '兰心美业' }).click()
  // Taps within this time count as a double tap.
  await page.waitForTimeout(300)
  await page.getByRole('button', { name: '资深美容师' }).click()
  // Not the button's name: the rows of the list contain the same name while the list closes.
  await expect(person(page)).toContainText('资深美容师')
  await renewExpiredToken(page, merchant, roles!)
  await expect(known).toBeVisible()
  await page.goto(app)
  await expect(person(page)).toContainText('资深美容师')

  await page.goto(merchant.frameUrl)
  await page.getByRole('button', { name: framed!.name }).click()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: framed!.name })).toBeVisible()
  const frame = page.frames()[1]!
  // The previous user's roles aren't offered.
  await expect(person(frame).locator('svg')).toHaveCount(0)
  await renewExpiredToken(frame, merchant, framed!)
  // The other system provides no credentials for renewing the token.
  await expect(frame.getByRole('button', enter)).toBeVisible()
  await page.close()

  const wecom = await openWecom(context, `${app}?mid=1001`)
  await wecom.getByRole('button', { name: ofWecom!.name }).click()
  await expect(wecom.getByRole('heading', { name: ofWecom!.name })).toBeVisible()
  await renewExpiredToken(wecom, merchant, ofWecom!)
  await expect(wecom.getByText('6.2.1')).toBeVisible()
  expect(await stored(wecom)).toBe(ofWecom!.name)
  await wecom.close()

  const last = await context.newPage()
  await last.goto(`${app}#/pagesD/common/login/index`)
  await signInByForm(last, owner!)
  await expect(last.getByRole('heading', { name: owner!.name })).toBeVisible()
  await renewExpiredToken(last, merchant, owner!)
  await expect(last.getByText('6.2.1')).toBeVisible()
  expect(await stored(last)).toBe(owner!.name)
})

test('a WeCom user of one company is unknown at another', async ({ context, merchant }) => {
  const { name } = personOf(merchant, 'Two merchants')
  const app = `${merchant.frameUrl}/app/index.html`
  const first = await openWecom(context, `${app}?mid=1001`)
  await first.getByRole('button', { name }).click()
  await expect(first.getByRole('heading', { name })).toBeVisible()
  const second = await openWecom(context, `${app}?mid=1002`)
  await expect(second.getByText('Who are you in WeCom?')).toBeVisible()
})

test('an address with another merchant’s id opens that merchant', async ({ page, merchant }) => {
  const who = personOf(merchant, 'Two merchants')
  await signIn(page, who)
  await page.goto('/?mid=1002')
  await expect(page.getByPlaceholder('请输入员工账号')).toHaveValue(who.mobile)
  await signInByForm(page, who)
  await expect(person(page)).toContainText('虹桥店')
})

test('after a reload and a sign-out the form keeps the mobile number, and a second tab is signed out, too', async ({
  page,
  context,
  merchant,
}) => {
  const who = personOf(merchant, 'Shop owner')
  await page.goto('/')
  await signInByForm(page, who)
  await expect(person(page)).toContainText(who.name)
  const listed = page.waitForResponse(/auth\/\d+\/account/)
  await pullDown(page)
  await listed

  const second = await context.newPage()
  await second.goto('/#/pagesD/dashboard/mine/index')
  await expect(second.getByText(who.name)).toBeVisible()
  await page.goto('/#/pagesD/dashboard/mine/index')
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByPlaceholder('请输入员工账号')).toHaveValue(who.mobile)
  await expect(second.getByRole('button', enter)).toBeVisible()
})

test('the app works in a browser without storage', async ({ page, merchant }) => {
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError')
    }
    Object.defineProperty(window, 'localStorage', { get: refuse })
    navigator.locks.request = async () => refuse()
  })
  const who = personOf(merchant, 'Adviser')
  await page.goto('/')
  await signInByForm(page, who)
  await expect(person(page)).toContainText(who.name)
  await renewExpiredToken(page, merchant, who)
  await expect(page.getByText('6.2.1')).toBeVisible()
})
