import { timed, drawn, timeToOpen } from '../steps/measure.mjs'
import { startMerchant } from '../steps/merchant.mjs'
import { packageFor } from '../steps/phone-package.mjs'
import { startPhone } from '../steps/phone.mjs'

const form = 'input[placeholder=请输入员工账号]'

/** What the phone app adds to the start of the web app when its package is installed and no newer one is there. */
export async function measure({ inTurn }) {
  const merchant = await startMerchant({ PORT: '0', PACKAGES: 'dist/no-packages' })
  const phone = await startPhone({ merchant, shipped: await packageFor(merchant) })
  const time = await inTurn({ web: timeToOpenAgain, package: page => timeToStart(page, phone.url) })
  phone.stop()
  await merchant.stop()
  return [{ name: 'Start in the phone app, more than by itself', value: time.package - time.web, limit: 500 }]
}

/** The phone has its files already, so the browser may have them too. */
async function timeToOpenAgain(page) {
  await timeToOpen(page, '/', form)
  return timeToOpen(page, '/', form)
}

/** Opens the app on a phone that has it installed; answers with the milliseconds until the form takes a tap. */
async function timeToStart(page, url) {
  const isWebApp = frame => frame.url().includes('/hybrid/html/')
  await page.setViewportSize({ width: 1280, height: 900 })
  await page.addInitScript(`if (location.pathname.startsWith('/hybrid/html/')) window.drawn = (${drawn})('${form}')`)
  await page.goto(url)
  await page.frameLocator('iframe[title=Quorvia]').frameLocator('.web-app iframe').locator(form).waitFor()
  await page.getByRole('button', { name: 'Close the app' }).click()
  await page.waitForTimeout(1000)

  return timed(page, async () => {
    const opened = page.waitForEvent('framenavigated', isWebApp)
    const start = await page.getByRole('button', { name: 'Open the app' }).evaluate(button => {
      button.click()
      return performance.timeOrigin + performance.now()
    })
    const end = await (await opened).evaluate(() => window.drawn.then(time => performance.timeOrigin + time))
    return end - start
  })
}
