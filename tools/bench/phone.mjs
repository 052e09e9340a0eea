import { measureOpening, measureSlowed, waitUntilDrawn } from '../steps/measure.mjs'
import { startMerchant } from '../steps/merchant.mjs'
import { createMerchantPackage } from '../steps/phone-package.mjs'
import { startPhone } from '../steps/phone.mjs'

const form = 'input[placeholder=请输入员工账号]'

/**
 * Measures how many milliseconds longer the phone app takes to start than the web app in a browser. Both have been opened before, and there
 * is no newer package for the phone app.
 */
export async function measure({ measureAlternately }) {
  const merchant = await startMerchant({ PORT: '0', PACKAGES: 'dist/no-packages' })
  const phone = await startPhone({ merchant, shipped: await createMerchantPackage(merchant) })
  const time = await measureAlternately({ web: timeToOpenAgain, package: page => timeToStart(page, phone.url) })
  phone.stop()
  await merchant.close()
  return [{ name: 'Additional start time in the phone app', value: time.package - time.web, limit: 500 }]
}

/** Returns the milliseconds of the second opening of the web app, when its files are already on the device, as in the phone app. */
async function timeToOpenAgain(page) {
  await measureOpening(page, '/', form)
  return measureOpening(page, '/', form)
}

/**
 * Returns the milliseconds from opening the app on the simulated phone until the sign-in form can be tapped, on a slowed processor
 * (`measureSlowed`). The first start, which installs the web app, isn't measured.
 */
async function timeToStart(page, phoneUrl) {
  const isWebApp = frame => frame.url().includes('/hybrid/html/')
  await page.setViewportSize({ width: 1280, height: 900 })
  await page.addInitScript(`if (location.pathname.startsWith('/hybrid/html/')) window.drawn = (${waitUntilDrawn})('${form}')`)
  await page.goto(phoneUrl)
  await page.frameLocator('iframe[title=Quorvia]').frameLocator('.web-app iframe').locator(form).waitFor()
  await page.getByRole('button', { name: 'Close the app' }).click()
  await page.waitForTimeout(1000)

  return measureSlowed(page, async () => {
    const opened = page.waitForEvent('framenavigated', isWebApp)
    const start = await page.getByRole('button', { name: 'Open the app' }).evaluate(button => {
      button.click()
      return performance.timeOrigin + performance.now()
    })
    const end = await (await opened).evaluate(() => window.drawn.then(time => performance.timeOrigin + time))
    return end - start
  })
}
