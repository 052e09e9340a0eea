import { inspect } from 'node:util'
import { expect, test as plain, type FrameLocator, type Page } from '@playwright/test'
import { startMerchant, type Merchant, type Person } from '../../tools/steps/merchant.mjs'

export { expect }

/**
 * A test with a merchant server of its own worker, whose address is the page's base. It fails when a page breaks
 * or asks for anything beyond this machine.
 */
export const test = plain.extend<{ soundPages: void }, { webRoot: string; merchant: Merchant }>({
  webRoot: [process.env.WEB_ROOT ?? 'dist/web', { scope: 'worker', option: true }],
  merchant: [
    async ({ webRoot }, use) => {
      const merchant = await startMerchant({ PORT: '0', WEB_ROOT: webRoot, DEV: 'yes' })
      await use(merchant)
      await merchant.stop()
    },
    { scope: 'worker' },
  ],
  baseURL: ({ merchant }, use) => use(merchant.url),
  soundPages: [
    async ({ context }, use) => {
      const faults: string[] = []
      context.on('weberror', error => faults.push(inspect(error.error())))
      context.on('request', request => {
        const { protocol, hostname } = new URL(request.url())
        if (/^(http|ws)/.test(protocol) && hostname !== '127.0.0.1') faults.push(`asked for ${request.url()}`)
      })
      await use()
      expect(faults, 'uncaught errors and foreign requests').toEqual([])
    },
    { auto: true },
  ],
})

/** One of the demo people, by her title. */
export const personOf = (merchant: Merchant, title: string) => merchant.people.find(person => person.title === title)!

/** Fills in the sign-in form and accepts the agreements; what is left is the button. */
export async function fillSignIn(page: Page | FrameLocator, { mobile, password }: Pick<Person, 'mobile' | 'password'>) {
  await page.getByPlaceholder('请输入员工账号').fill(mobile)
  await page.getByPlaceholder('请输入登录密码').fill(password)
  await page.getByRole('checkbox', { name: '请同意' }).setChecked(true)
}

/** Opens the home page signed in as one of the demo people, without going through the form. */
export async function signIn(page: Page, { mobile }: Pick<Person, 'mobile'>) {
  await page.goto(`/_/as/${mobile}`)
  await page.waitForURL(/dashboard/)
}

/** Pulls a list or the home page down with a finger, so that it loads anew. */
export async function pullDown(page: Page) {
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 180, y }] : [] })
  await touch('touchStart', 300)
  for (const y of [320, 400, 480, 560]) await touch('touchMove', y)
  await touch('touchEnd')
}

/** Most functions lead to pages that are still to come: here the app believes that it has them all. */
export const offerEverything = (page: Page) =>
  page.addInitScript(() => {
    const has = Map.prototype.has
    Map.prototype.has = function (key) {
      return String(key).startsWith('/pages') || has.call(this, key)
    }
  })

/** Keeps a picture of the page in test-results/screens, to look at. */
export const screenshot = (page: Page, name: string) =>
  page.screenshot({ path: `test-results/screens/${name}.png`, animations: 'disabled' })
