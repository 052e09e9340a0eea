import { delimiter } from 'node:path'
import { test as plain } from '@playwright/test'
import { startMerchant, type Merchant } from '../../tools/steps/merchant.mjs'
import { packageFor } from '../../tools/steps/phone-package.mjs'
import { startPhone } from '../../tools/steps/phone.mjs'

interface Servers {
  /** The folder of newer packages. It's empty, so that the phone keeps the web app it is shipped with. */
  packages: string
  merchant: Merchant
  phoneUrl: string
}

/**
 * The ground of all journeys: a merchant server for each worker, with the app and the page that shows the kit, and a phone
 * for those who ask for one. A worker that had other servers would be another worker, and make a demo salon of its own.
 */
export const test = plain.extend<object, Servers>({
  packages: [({}, use, { workerIndex }) => use(`test-results/packages-${workerIndex}`), { scope: 'worker' }],
  merchant: [
    async ({ packages }, use) => {
      const folders = process.env.WEB_ROOT ?? ['dist/web', 'dist/kit'].join(delimiter)
      const merchant = await startMerchant({ PORT: '0', WEB_ROOT: folders, PACKAGES: packages, DEV: 'yes' })
      await use(merchant)
      await merchant.stop()
    },
    { scope: 'worker' },
  ],
  phoneUrl: [
    async ({ packages, merchant }, use) => {
      const phone = await startPhone({ merchant, shipped: await packageFor(merchant), packages, config: { serialPort: true } })
      await use(phone.url)
      phone.stop()
    },
    { scope: 'worker' },
  ],
})
