import { measureTap } from '../steps/measure.mjs'
import { threeFrames, twoFrames, visit } from '../steps/visit.mjs'

/** Mobile number of 江映雪, who has 2,000 bills. */
const mobile = '13900000013'

export const measure = [
  visit('/_/as/13800000003?to=/#/pagesA/member/memberList', async ({ page, simulateNetworkDelay }) => {
    const row = page.locator('[role=listitem] button.card')
    async function open(place, selector) {
      await row.nth(place).waitFor()
      await page.waitForTimeout(2000)
      return measureTap(page, row.nth(place), selector)
    }
    const name = await open(1, '.customer-head b')
    await page.goBack()
    await simulateNetworkDelay()
    const all = await open(2, '.info-row')
    const server = await page.evaluate(() => {
      const [last] = performance
        .getEntriesByType('resource')
        .filter(({ name }) => /customer\/\d+\?/.test(name))
        .slice(-1)
      return last.responseEnd - last.requestStart
    })
    return [
      { name: 'A tap on a customer until the name is shown', value: name, limit: 150 },
      { name: "A tap on a customer to the page's first tab, less the server's time", value: all - server, limit: 150 },
    ]
  }),
  visit('/_/as/13800000003', async ({ page, scroll }) => {
    await showUses(page)
    const frames = await scroll({ yDistance: 6000 })
    return [
      { name: 'A frame while the records of 2,000 bills scroll', value: frames, limit: twoFrames },
      { name: 'The longest frame while the records of 2,000 bills scroll', value: Math.max(...frames), limit: threeFrames },
    ]
  }),
]

/** Opens a customer's usage records, starting on the home page, and loads all of them by scrolling. */
async function showUses(page) {
  await page.getByText('顾客', { exact: true }).first().tap()
  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).tap()
  await page.getByRole('dialog').getByRole('textbox').fill(mobile)
  await page.getByRole('dialog').getByRole('textbox').press('Enter')
  await page
    .getByRole('dialog', { name: '搜索结果' })
    .getByRole('button', { name: mobile.slice(-4) })
    .first()
    .tap()
  await page.getByRole('tab', { name: '流水' }).tap()
  await page.getByRole('heading', { name: '购买记录' }).waitFor()
  await page.getByRole('tab', { name: '流水' }).tap()
  await page.getByRole('dialog').getByText('消耗记录').tap()
  await page.locator('.record').first().waitFor()
  await page.evaluate(async () => {
    const list = document.querySelector('.titled-list .refresh-list')
    while (!list.innerText.includes('没有更多内容')) {
      list.scrollTo(0, list.scrollHeight)
      await new Promise(requestAnimationFrame)
    }
  })
}
