import { measureOpening } from '../steps/measure.mjs'

/** Measures how soon the page beside a WeCom chat shows the customer. WeCom opens this page again for each chat. */
export async function measure({ measureAlternately }) {
  const time = await measureAlternately({ web: measurePortrait, bare: measureBarePage })
  return [{ name: 'Time until the customer beside a chat', value: time.web, bare: time.bare, limit: 4 * time.bare }]
}

async function measureBarePage(page) {
  await page.goto('/')
  await page.locator('input').waitFor()
  await page.goto('about:blank')
  return measureOpening(page, '/', 'input')
}

/** Opens the page beside a chat twice. Returns the milliseconds from the second opening until the customer is shown. */
async function measurePortrait(page) {
  await page.goto('/')
  const wecom = await page.evaluate(() => new URL(window.QUORVIA_SETTINGS.wecomAuthorizeUrl).origin)
  // Opens the WeCom client first, so that WeCom's authorisation page knows the user afterwards.
  await page.goto(`${wecom}/client/chats/13800000003`)
  const { merchantId, chats } = JSON.parse(await page.innerText('body'))
  await page.context().addCookies([{ name: 'wecomContact', value: chats[0].id, url: wecom }])

  const portrait = `${wecom}/?mid=${merchantId}#/pagesB/sidePages/portrayal`
  await page.goto(portrait)
  await page.getByText('@微信').waitFor()
  await page.goto('about:blank')
  return measureOpening(page, portrait, '.portrait .words')
}
