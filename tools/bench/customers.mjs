import { threeFrames, twoFrames, visit } from '../steps/visit.mjs'

const row = '[role=listitem] button.card'

export const measure = [
  visit('/_/as/13800000002?to=/#/pagesA/member/memberSchema', async ({ page, simulateNetworkDelay, tap, type }) => {
    await simulateNetworkDelay()
    const first = await tap(/^会员 ?\d/, row)
    const server = await page.evaluate(() => {
      const [search] = performance.getEntriesByType('resource').filter(({ name }) => name.includes('search_new'))
      return search.responseEnd - search.requestStart
    })
    // Waits for the sheet instead of the field. The field appears under the finger, where taps are blocked for a moment.
    const search = await tap('档案号 / 手机号 / 姓名', '[role=dialog] .body')
    return [
      { name: "A tap on a figure to its customers, less the server's time", value: first - server, limit: 150 },
      { name: 'A tap that opens the search for a customer', value: search, limit: 150 },
      { name: 'A letter typed in the search for a customer', value: await type('搜索顾客', '[role=search] input'), limit: 50 },
    ]
  }),
  visit('/_/as/13800000001?to=/#/pagesA/member/memberList', async ({ page, tap, scroll }) => {
    await showAll(page)
    const frames = await scroll({ yDistance: 6000 })
    const place = () => page.evaluate(() => document.querySelector('.refresh-list').scrollTop)
    const before = await place()
    await page.locator(row).nth(8).tap()
    const back = await tap('返回', row)
    if ((await place()) !== before) throw new Error('The list has lost its scroll position.')
    return [
      { name: 'A frame while 2,000 customers scroll', value: frames, limit: twoFrames },
      { name: 'The longest frame while 2,000 customers scroll', value: Math.max(...frames), limit: threeFrames },
      { name: 'A tap that returns from a customer to the list of 2,000', value: back, limit: 100 },
    ]
  }),
]

/** Opens the customers of all shops, and loads all of them by scrolling. `page` must already show a list of customers. */
async function showAll(page) {
  // Switches animations off, because the closing page would cover the one that is measured.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.locator(row).first().waitFor()
  const shopIds = await page.evaluate(() => {
    // Makes the app store the merchant's configuration, as when the page is closed.
    dispatchEvent(new Event('pagehide'))
    return JSON.parse(localStorage.getItem('QYR_CRM_metadata.shop')).val.records.map(({ id }) => id)
  })
  await page.goto('about:blank')
  await page.goto(`/#/pagesA/member/memberList?search=${encodeURIComponent(JSON.stringify({ shopIds }))}`)
  await page.locator(row).first().waitFor()
  await page.evaluate(async () => {
    const list = document.querySelector('.refresh-list')
    while (!list.innerText.includes('没有更多数据')) {
      list.scrollTo(0, list.scrollHeight)
      await new Promise(requestAnimationFrame)
    }
  })
}
