import { rmSync } from 'node:fs'
import { expect, type Page } from '@playwright/test'
import { packageFor, publish } from '../../tools/steps/phone-package.mjs'
import { test as ground } from './servers'

export { expect }

interface Fixtures {
  /** Makes a newer web app the one that phones are offered, until the test ends; a broken one throws when it starts. */
  offer: (version: string, isBroken?: boolean) => Promise<void>
}

/** A test with a phone. Its page has room for the phone and the panel beside it. */
export const test = ground.extend<Fixtures>({
  async offer({ packages, merchant }, use) {
    await use(async (version, isBroken) => {
      const files = await packageFor(merchant, { version })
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
