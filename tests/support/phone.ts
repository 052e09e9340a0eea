import { expect, type Page } from '@playwright/test'
import { createMerchantPackage, publishPackage } from '../../tools/steps/phone-package.mjs'
import { test as baseTest } from './servers'

export { expect }

interface Fixtures {
  /** Publishes a new version of the web app for the phone. The script `broken` throws an error: the first one, or that of home. */
  offer: (version: string, broken?: 'index' | 'home') => Promise<void>
}

/** Test with a simulated phone. */
export const test = baseTest.extend<Fixtures>({
  offer: ({ packages, merchant }, use) =>
    use(async (version, broken) => {
      const files = await createMerchantPackage(merchant, { version })
      const script = Object.keys(files).find(path => path.startsWith(`assets/${broken}-`) && path.endsWith('.js'))
      publishPackage(script ? { ...files, [script]: Buffer.from('null.start()') } : files, packages)
    }),
  viewport: { width: 900, height: 900 },
  isMobile: false,
})

export function getPhone(page: Page) {
  const app = page.frameLocator('iframe[title=Quorvia]')
  return {
    app,
    webView: app.frameLocator('.web-app iframe'),
    async tap(...names: string[]) {
      for (const name of names) await page.getByRole('button', { name, exact: true }).click()
    },
  }
}
