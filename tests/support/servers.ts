import { existsSync, rmSync } from 'node:fs'
import { delimiter } from 'node:path'
import { test as playwrightTest } from '@playwright/test'
import type { DemoSize } from '../../merchant/demo/demo-salon'
import { startMerchant, type Merchant } from '../../merchant/server'
import { openWebFiles, type WebFiles } from '../../merchant/web-files'
import { createMerchantPackage } from '../../tools/steps/phone-package.mjs'
import { startPhone } from '../../tools/steps/phone.mjs'

interface Servers {
  /** Amount of demo data. The small set contains every kind of record, and each test gets it faster. */
  demoSize: DemoSize
  /** Folder with new versions of the web app for the phone. It is empty at first. */
  packages: string
  /** The test's own merchant server, so that tests can't change the data of others. */
  merchant: Merchant
  phoneUrl: string
}

/** Moves the clock of a page like that of this process (`tools/steps/moved-clock.mjs`). */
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
export const test = playwrightTest.extend<Servers, { web: WebFiles }>({
  browser: [
    async ({ browser }, use) => {
      const offset = Number(process.env.CLOCK_OFFSET)
      const newContext = browser.newContext.bind(browser)
      if (offset) {
        browser.newContext = async options => {
          const context = await newContext(options)
          await context.addInitScript(moveClock, offset)
          return context
        }
      }
      await use(browser)
    },
    { scope: 'worker' },
  ],
  web: [
    // The gallery's folder only exists if a test has needed it.
    ({}, use) => use(openWebFiles(process.env.WEB_ROOT ?? ['dist/web', 'dist/kit'].filter(existsSync).join(delimiter))),
    { scope: 'worker' },
  ],
  async packages({}, use, { workerIndex }) {
    const folder = `test-results/packages-${workerIndex}`
    await use(folder)
    rmSync(folder, { recursive: true, force: true })
  },
  demoSize: ['small', { option: true }],
  async merchant({ browser, web, packages, demoSize: size }, use) {
    const merchant = await startMerchant({ port: 0, web, packages, dev: true, size })
    await use(merchant)
    // Closes the pages of other users, which the test has opened.
    for (const context of browser.contexts()) await context.close()
    await merchant.close()
  },
  async phoneUrl({ merchant, packages }, use) {
    const phone = await startPhone({ merchant, shipped: await createMerchantPackage(merchant), packages, config: { serialPort: true } })
    await use(phone.url)
    phone.stop()
  },
})
