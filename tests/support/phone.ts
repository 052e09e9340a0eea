import { expect, type Page } from '@playwright/test'
import { createMerchantPackage, publishPackage } from '../../tools/steps/phone-package.mjs'
import { test as baseTest } from './servers'

export { expect }

interface Fixtures {
  /** Publishes a new version of the web app for the phone. With `isBroken`, it throws an error when it starts. */
  offer: (version: string, isBroken?: boolean) => Promise<void>
}

/** Test with a simulated phone. */
export const test = baseTest.extend<Fixtures>({
  offer: ({ packages, merchant }, use) =>
    use(async (version, isBroken) => {
      const files = await createMerchantPackage(merchant, { version })
      const start = Object.keys(files).find(path => /^assets\/index-.*\.js$/.test(path))!
      publishPackage(isBroken ? { ...files, [start]: Buffer.from('null.start()') } : files, packages)
    }),
  viewport: { width: 900, height: 900 },
  isMobile: false,
})

/** Returns the app's frame, its web view, and a function that taps buttons. */
export function getPhone(page: Page) {
  const app = page.frameLocator('iframe[title=Quorvia]')
  return {
    app,
    webView: app.frameLocator('.web-app iframe'),
    /** Taps buttons one after the other. */
    async tap(...names: string[]) {
      for (const name of names) await page.getByRole('button', { name, exact: true }).click()
    },
  }
}
