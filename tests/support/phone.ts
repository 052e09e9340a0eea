import { rmSync } from 'node:fs'
import { expect, test as plain, type Page } from '@playwright/test'
import { startMerchant, type Merchant } from '../../tools/steps/merchant.mjs'
import { packageFor, publish } from '../../tools/steps/phone-package.mjs'
import { startPhone } from '../../tools/steps/phone.mjs'

export { expect }

/** Another build of the web app than the usual one. */
const folder = process.env.PACKAGE_ROOT

interface TestFixtures {
  /** Makes a newer web app the one that phones are offered, until the test ends; a broken one throws when it starts. */
  offer: (version: string, isBroken?: boolean) => Promise<void>
}

interface WorkerFixtures {
  /** The folder of newer packages. It's empty, so that the phone keeps the web app it is shipped with. */
  packages: string
  merchant: Merchant
  phoneUrl: string
}

/** A test with a phone and a merchant server of its own worker. Its page has room for the phone and the panel beside it. */
export const test = plain.extend<TestFixtures, WorkerFixtures>({
  packages: [({}, use, { workerIndex }) => use(`test-results/packages-${workerIndex}`), { scope: 'worker' }],
  merchant: [
    async ({ packages }, use) => {
      const merchant = await startMerchant({ PORT: '0', PACKAGES: packages })
      await use(merchant)
      await merchant.stop()
    },
    { scope: 'worker' },
  ],
  phoneUrl: [
    async ({ packages, merchant }, use) => {
      const phone = await startPhone({
        merchant,
        shipped: await packageFor(merchant, { folder }),
        packages,
        config: { serialPort: true },
      })
      await use(phone.url)
      phone.stop()
    },
    { scope: 'worker' },
  ],
  async offer({ packages, merchant }, use) {
    await use(async (version, isBroken) => {
      const files = await packageFor(merchant, { version, folder })
      const start = Object.keys(files).find(path => /^assets\/index-.*\.js$/.test(path))!
      publish(isBroken ? { ...files, [start]: Buffer.from('null.start()') } : files, packages)
    })
    rmSync(packages, { recursive: true, force: true })
  },
  viewport: { width: 900, height: 900 },
  isMobile: false,
})

/** The phone's screen: its own buttons and the panel's, the app's frame, and the web view in that. */
export function handsOn(page: Page) {
  const app = page.frameLocator('iframe[title=Quorvia]')
  return {
    app,
    webView: app.frameLocator('.web-app iframe'),
    /** One after the other, as soon as each is there. */
    async tap(...names: string[]) {
      for (const name of names) await page.getByRole('button', { name, exact: true }).click()
    },
  }
}
