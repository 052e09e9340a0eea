import type { Page } from '@playwright/test'
import { expect, fillSignIn, personOf, signIn, test } from './support/app'
import { dragFinger, lineBetween, middleOf } from './support/pointer'

async function signInAgain(page: Page, person: Parameters<typeof fillSignIn>[1]) {
  await page.goto('/#/pagesD/dashboard/mine/index')
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await fillSignIn(page, person)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await page.waitForURL(/dashboard\/index/)
}

test('an adviser configures the home page and finds it unchanged after the next sign-in', async ({ page, merchant }) => {
  const adviser = personOf(merchant, 'Adviser')
  await signIn(page, adviser)
  const tiles = page.locator('.work-space .function-label')

  await page.getByRole('button', { name: '更多' }).first().click()
  await page.getByRole('button', { name: '管理', exact: true }).click()
  const chosen = page.locator('.home-application .function-tile')
  await chosen.filter({ hasText: '顾客' }).click()
  for (const name of ['查找顾客', '添加顾客']) await page.getByRole('button', { name }).click()
  await expect(chosen.last()).toHaveText('添加顾客')
  const before = await chosen.allInnerTexts()
  await dragFinger(page, lineBetween(await middleOf(chosen.last()), await middleOf(chosen.first())))
  await expect(chosen).toHaveText(['添加顾客', ...before.slice(0, -1)])
  await chosen.first().press('ArrowRight')
  const expectedTiles = [before[0]!, '添加顾客', ...before.slice(1, -1)]
  await expect(chosen).toHaveText(expectedTiles)

  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByText('你修改的内容还未保存，确认离开吗？')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).last().click()
  await page.getByRole('button', { name: '保存' }).click()
  await page.waitForURL(/dashboard\/index/)
  await expect(tiles).toHaveText([...expectedTiles, '更多'])
  // The home page is already rendered below the workbench, so wait until it is visible.
  await expect(tiles.first()).toBeVisible()

  await signInAgain(page, adviser)
  await expect(tiles).toHaveText([...expectedTiles, '更多'])
})

test('cancelling what a tile has opened leads back to the workbench', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByRole('button', { name: '更多' }).first().click()
  for (const name of ['日志批注', '查找顾客', '添加顾客', '新建汇报']) {
    await page.getByRole('button', { name, exact: true }).click()
    await expect(page.getByRole('dialog')).toBeVisible()
    await page.goBack()
    await page.waitForURL(/workBench/)
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
})

test('frequently opened pages are suggested for the home page', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByRole('button', { name: '更多' }).first().click()
  for (let times = 0; times < 5; times++) {
    await page.getByRole('button', { name: '待办' }).click()
    await page.waitForURL(/todoMore/)
    await page.goBack()
    await page.waitForURL(/workBench/)
  }
  await page.goBack()
  await page.getByText('【待办】').waitFor()
  await page.getByRole('button', { name: '添加', exact: true }).click()
  await expect(page.locator('.work-space').getByRole('button', { name: '待办' })).toBeVisible()
  await expect(page.getByText('【待办】')).toBeHidden()
})

test('the home page keeps the configured sections and figures', async ({ page, merchant }) => {
  const owner = personOf(merchant, 'Head office')
  await signIn(page, owner)
  const titles = page.locator('.dashboard h2')
  await expect(titles).toContainText(['常用', '业绩', '动态', '事件', '审计'])

  await page.getByRole('button', { name: '首页内容排序' }).click()
  const rows = page.locator('.drag-sort li')
  await dragFinger(page, lineBetween(await middleOf(rows.nth(3)), await middleOf(rows.nth(0))))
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
