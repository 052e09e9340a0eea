import type { Locator, Page } from '@playwright/test'
import { expect, fillSignIn, offerEverything, personOf, signIn, test } from './support/app'

/** Drags with a finger, which could as well scroll the page. */
async function drag(page: Page, from: Locator, to: Locator) {
  const middle = async (place: Locator) => {
    const { x, y, width, height } = (await place.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  const [start, end] = [await middle(from), await middle(to)]
  const client = await page.context().newCDPSession(page)
  await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [start] })
  for (const way of [0.1, 0.4, 0.7, 1]) {
    const point = { x: start.x + (end.x - start.x) * way, y: start.y + (end.y - start.y) * way }
    await client.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [point] })
  }
  await client.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

async function signInAgain(page: Page, person: Parameters<typeof fillSignIn>[1]) {
  await page.goto('/#/pagesD/dashboard/mine/index')
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await fillSignIn(page, person)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await page.waitForURL(/dashboard\/index/)
}

test('an adviser chooses what stands on her home page, and finds it there after the next sign-in', async ({ page, merchant }) => {
  const adviser = personOf(merchant, 'Adviser')
  await offerEverything(page)
  await signIn(page, adviser)
  const tiles = page.locator('.work-space .function-label')
  await expect(tiles).toHaveText(['考勤', '顾客', '预约', '目标', '动态', '更多'])

  await page.getByRole('button', { name: '更多' }).first().click()
  await page.getByRole('button', { name: '管理', exact: true }).click()
  const chosen = page.locator('.home-application .function-tile')
  await chosen.filter({ hasText: '动态' }).click()
  await page.getByRole('button', { name: '排行榜' }).click()
  await page.getByRole('button', { name: 'AI对话' }).click()
  await drag(page, chosen.nth(5), chosen.nth(0))
  await expect(chosen).toHaveText(['AI对话', '考勤', '顾客', '预约', '目标', '排行榜'])
  await chosen.nth(5).press('ArrowLeft')

  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByText('你修改的内容还未保存，确认离开吗？')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).last().click()
  await page.getByRole('button', { name: '保存' }).click()
  await page.waitForURL(/dashboard\/index/)
  const hers = ['AI对话', '考勤', '顾客', '预约', '排行榜', '目标', '更多']
  await expect(tiles).toHaveText(hers)
  // The home page lies ready beneath the workbench: only when it shows has that been closed.
  await expect(tiles.first()).toBeVisible()

  await signInAgain(page, adviser)
  await expect(tiles).toHaveText(hers)
})

test('what she opens often is offered a place; on a full home page it takes that of another', async ({ page, merchant }) => {
  await offerEverything(page)
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByRole('button', { name: '更多' }).first().click()
  await page.getByRole('button', { name: '管理', exact: true }).click()
  for (const name of ['待办', '审批', '排行榜', '推广', '邀客管理']) await page.getByRole('button', { name }).last().click()
  await expect(page.getByText('最多添加9个，请移除后再添加')).toBeVisible()
  await page.getByRole('button', { name: '保存' }).click()

  await expect(page.locator('.work-space .function-tile')).toHaveCount(10)
  for (let times = 0; times < 5; times++) {
    await page.getByRole('button', { name: '更多' }).first().click()
    await page.getByRole('button', { name: '邀客管理' }).click()
    await page.waitForURL(/dashboard\/index/)
  }
  await page.getByText('【邀客管理】').waitFor()
  await page.getByRole('button', { name: '添加', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: '目标' }).click()
  await page.getByRole('button', { name: '替换' }).click()
  await expect(page.locator('.work-space .function-label')).toHaveText(
    ['考勤', '顾客', '预约', '邀客管理', '动态', '待办', '审批', '排行榜', '推广', '更多'])
  await expect(page.getByText('【邀客管理】')).toBeHidden()
})

test('the sections of the home page and their figures stay as she has set them', async ({ page, merchant }) => {
  const owner = personOf(merchant, 'Head office')
  await signIn(page, owner)
  const titles = page.locator('.dashboard h2')
  await expect(titles).toContainText(['常用', '业绩', '动态', '事件', '审计'])

  await page.getByRole('button', { name: '首页内容排序' }).click()
  const rows = page.locator('.drag-sort li')
  await drag(page, rows.nth(3), rows.nth(0))
  await page.getByRole('switch', { name: '动态' }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(titles).toContainText(['常用', '审计', '业绩', '事件'])

  await page.getByRole('button', { name: '业绩设置' }).click()
  for (const name of ['现金', '消耗']) await page.getByRole('checkbox', { name }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('现金和消耗至少勾选一项')).toBeVisible()
  for (const name of ['消耗', '客数']) await page.getByRole('checkbox', { name }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()

  await signInAgain(page, owner)
  await expect(titles).toContainText(['常用', '审计', '业绩', '事件'])
  const kpi = page.locator('.section-card').filter({ has: page.getByRole('heading', { name: '业绩' }) })
  await expect(kpi).toContainText('消耗')
  await expect(kpi).not.toContainText('现金')
  await expect(kpi).not.toContainText('客数')
})
