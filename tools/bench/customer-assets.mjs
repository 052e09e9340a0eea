import { measureTap } from '../steps/measure.mjs'
import { threeFrames, twoFrames, visit } from '../steps/visit.mjs'

export const measure = visit('/_/as/13800000002?to=/#/pagesA/member/memberSchema', async ({ page, tap, scroll }) => {
  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).tap()
  await page.getByRole('textbox').last().fill('江映雪')
  await page.getByRole('textbox').last().press('Enter')
  await page.getByRole('dialog', { name: '搜索结果' }).getByRole('button', { name: '江映雪' }).tap()

  async function measureTabTap(name, selector) {
    const tab = page.getByRole('tab', { name })
    await tab.waitFor()
    // Waits until the code of the other tabs has loaded in the background.
    await page.waitForTimeout(3000)
    return measureTap(page, tab, selector)
  }
  const [first, back] = [await measureTabTap('资产', '.assets h2'), await measureTabTap('资料', '.info-row')]
  await page.getByRole('tab', { name: '资产' }).tap()
  const courses = await tap('套餐', '.assets article')
  const frames = await scroll()
  return [
    { name: "A tap on a customer's assets", value: first, limit: 100 },
    { name: "A tap that returns to a customer's first tab", value: back, limit: 100 },
    { name: 'A tap from the cards to the packages of a customer', value: courses, limit: 100 },
    { name: 'A frame while 300 assets scroll', value: frames, limit: twoFrames },
    { name: 'The longest frame while 300 assets scroll', value: Math.max(...frames), limit: threeFrames },
  ]
})
