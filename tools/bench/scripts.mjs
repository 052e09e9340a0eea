/*
 * Measures scrolling through a library of 500 scripts, first while more of them load, then back
 * over the complete list.
 */
import { twoFrames, visit } from '../steps/visit.mjs'

export const measure = visit('/_/as/13800000004', async ({ page, scroll }) => {
  await page.waitForURL(/dashboard/)
  await page.request.post('/_/fillScriptLibrary', { data: { mobile: '13800000004', count: 500 } })
  await page.goto('/#/pagesB/library/txtLibs')
  await page.locator('.script-card').first().waitFor()
  const loading = await scroll()
  const list = page.locator('.refresh-list')
  // Scrolls to the bottom until the notice that there is no more data appears, so that the second
  // measurement includes no loading.
  while (!(await page.getByText('~没有更多数据啦~').count())) {
    await list.evaluate(box => box.scrollTo(0, box.scrollHeight))
    await page.waitForTimeout(100)
  }
  return [
    { name: 'A frame while the script library loads and scrolls', value: loading, limit: twoFrames },
    { name: 'A frame while 500 scripts scroll back', value: await scroll({ yDistance: 6000 }), limit: twoFrames },
  ]
})
