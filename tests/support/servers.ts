import { existsSync } from 'node:fs'
import { delimiter } from 'node:path'
import { test as playwrightTest } from '@playwright/test'
import { startMerchant, type Merchant } from '../../tools/steps/merchant.mjs'
import { createMerchantPackage } from '../../tools/steps/phone-package.mjs'
import { startPhone } from '../../tools/steps/phone.mjs'

interface Servers {
  /** Folder with new versions of the web app for the phone. It is empty at first. */
  packages: string
  merchant: Merchant
  phoneUrl: string
}

/** Moves the browser's clock like that of the servers (`tools/steps/moved-clock.mjs`). */
function moveClock(offset: number) {
  const RealDate = Date
  globalThis.Date = class Date extends RealDate {
    constructor(...values: []) {
      if (values.length) super(...values)
      else super(RealDate.now() + offset)
    }
    static override now() {
      return RealDate.now() + offset
    }
  } as DateConstructor
}

/** Base for all end-to-end tests: a merchant server with the app and the gallery, and a simulated phone if a test needs it. */
export const test = playwrightTest.extend<object, Servers>({
  browser: [
    async ({ browser }, use) => {
      const newContext = browser.newContext.bind(browser)
      browser.newContext = async options => {
        const context = await newContext(options)
        await context.addInitScript(moveClock, Number(process.env.CLOCK_OFFSET || 0))
        return context
      }
      await use(browser)
    },
    { scope: 'worker' },
  ],
  packages: [({}, use, { workerIndex }) => use(`test-results/packages-${workerIndex}`), { scope: 'worker' }],
  merchant: [
    async ({ packages }, use) => {
      // The gallery's folder only exists if a test has needed it.
      const folders = process.env.WEB_ROOT ?? ['dist/web', 'dist/kit'].filter(existsSync).join(delimiter)
      const merchant = await startMerchant({ PORT: '0', WEB_ROOT: folders, PACKAGES: packages, DEV: 'yes' })
      await use(merchant)
      await merchant.stop()
    },
    { scope: 'worker' },
  ],
  phoneUrl: [
    async ({ packages, merchant }, use) => {
      const phone = await startPhone({ merchant, shipped: await createMerchantPackage(merchant), packages, config: { serialPort: true } })
      await use(phone.url)
      phone.stop()
    },
    { scope: 'worker' },
  ],
})
