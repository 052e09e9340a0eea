import type { Locator, Page } from '@playwright/test'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

// A table with several pages.
test.use({ demoSize: 'large' })

async function openTable(page: Page, { mobile }: { mobile: string }) {
  await page.goto(`/_/as/${mobile}?to=/#/pagesA/member/memberDynamic`)
  await page.locator('.table-row').first().waitFor()
}

async function showView(page: Page, name: string) {
  await page.getByText('动态', { exact: true }).last().click()
  await page.getByText(name, { exact: true }).last().click()
}

const today = (page: Page) => page.locator('[aria-current=date]').last()

async function tapCell(page: Page, row: Locator, head: Locator) {
  await row.scrollIntoViewIfNeeded()
  const { x, width } = (await head.boundingBox())!
  const { y, height } = (await row.boundingBox())!
  await page.mouse.click(x + width / 2, y + height / 2)
}

test('a to-do that is added in the table is finished there, and home counts it until then', async ({ page, merchant }) => {
  const adviser = personOf(merchant, 'Adviser')
  const left = async () => {
    await signIn(page, adviser)
    await expect(page.locator('.todo-section')).toContainText(/待办\s*\d/)
    return Number((await page.locator('.todo-section').innerText()).match(/待办\s*(\d+)/)?.[1])
  }
  const before = await left()
  await openTable(page, adviser)
  const empty = page
    .locator('.table-row')
    .filter({ hasNot: page.locator('.grid-cell') })
    .first()
  const row = page.locator('.table-row', { hasText: await empty.locator('.name').innerText() }).first()
  await tapCell(page, row, today(page))
  await page.getByRole('radio', { name: '电话' }).click()
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByRole('radio', { name: '电话' })).toBeHidden()
  await expect(row.locator('.grid-cell')).toHaveCount(1)
  expect(await left()).toBe(before + 1)

  await openTable(page, adviser)
  await tapCell(page, row, today(page))
  await page.getByRole('button', { name: '完成该事项' }).click()
  await page.getByRole('textbox', { name: '内容' }).fill('约了周五下午')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.locator('.info-row', { hasText: '事项状态' })).toContainText('已完成')
  await page.goBack()
  await expect(row.locator('.grid-cell')).toHaveCSS('color', 'rgb(24, 122, 81)')
  expect(await left()).toBe(before)
})

test('a to-do for twenty customers of three pages is stored for all but the two who were deselected', async ({ page, merchant }) => {
  await openTable(page, personOf(merchant, 'Adviser'))
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByText('新增待办事项').click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('请选择要新增待办事项的顾客！')).toBeVisible()

  const names = new Set<string>()
  const tick = async (index: number) => {
    const row = page.locator('.table-row').nth(index)
    const name = await row.locator('.name').innerText()
    await row.getByRole('checkbox').click()
    if (names.has(name)) names.delete(name)
    else names.add(name)
  }
  const turnTo = async (number: string) => {
    const first = await page.locator('.name').first().innerText()
    await page.getByRole('navigation', { name: '分页' }).getByText(number, { exact: true }).click()
    await expect(page.locator('.name').first()).not.toHaveText(first)
  }
  for (const index of [0, 1, 2, 3, 4, 5, 6]) await tick(index)
  await turnTo('2')
  for (const index of [0, 1, 2, 3, 4, 5, 6]) await tick(index)
  await turnTo('3')
  for (const index of [0, 1, 2, 3, 4, 5]) await tick(index)
  await expect(page.getByText('已选择20位顾客')).toBeVisible()
  await turnTo('1')
  for (const index of [2, 4]) await tick(index)
  await expect(page.getByText('已选择18位顾客')).toBeVisible()

  await page.getByRole('button', { name: '确认' }).click()
  await page.getByText('选择日期').click()
  await page.getByRole('button', { name: /28/ }).last().click()
  await page.getByRole('button', { name: '确认' }).last().click()
  await page.getByRole('radio', { name: '祝福问候' }).click()
  const sent = page.waitForRequest(/customer_action_batch/)
  await page.getByRole('button', { name: '保存' }).click()
  const { customerIds } = (await sent).postDataJSON()
  expect(customerIds).toHaveLength(names.size)
  await expect(page.getByText('已选择18位顾客')).toBeHidden()
})

test('customers who were ticked for a cancelled operation aren’t ticked for the next one', async ({ page, merchant }) => {
  await openTable(page, personOf(merchant, 'Shop owner'))
  const ticks = page.locator('.table-row').getByRole('checkbox')
  for (const [index, action] of ['设为无效客', '设置标签'].entries()) {
    await page.getByRole('button', { name: '更多' }).click()
    await page.getByText(action, { exact: true }).click()
    await ticks.nth(index).click()
    await expect(page.getByText('已选择1位顾客')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).click()
  }
})

test('late replies never show the rows of one view under the columns of another', async ({ page, merchant }) => {
  await openTable(page, personOf(merchant, 'Shop owner'))
  const cells = page.locator('.grid-cell')
  await showView(page, '月动态(缩略)')
  // The table adds the cells around the visible ones a moment later.
  let counts: string[] = []
  await expect(async () => {
    const before = counts
    counts = await cells.allInnerTexts()
    expect(counts.length).toBeGreaterThan(0)
    expect(counts).toEqual(before)
  }).toPass({ intervals: [500] })

  let sendLateReply = () => {}
  const isWanted = new Promise<void>(resolve => (sendLateReply = resolve))
  await page.route('**/monthly_action_detail**', async route => {
    const reply = await route.fetch()
    await isWanted
    await route.fulfill({ response: reply }).catch(() => undefined)
  })
  const late = page.waitForResponse('**/monthly_action_detail**')
  await showView(page, '月动态(日期)')
  await expect(cells).toHaveCount(0)
  await showView(page, '月动态(缩略)')
  await cells.first().waitFor()
  sendLateReply()
  await late
  // The late rows would appear within this time.
  await page.waitForTimeout(500)
  await expect.poll(() => cells.allInnerTexts()).toEqual(counts)

  // the view is remembered
  await page.reload()
  await expect.poll(() => cells.allInnerTexts()).toEqual(counts)
})

test('a customer’s calendar shows the month, and a visit leads to its bill', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openCustomer(page, '13900000011')
  await page
    .getByRole('button', { name: '动态' })
    .or(page.getByRole('tab', { name: '动态' }))
    .last()
    .click()
  await page.locator('.month-grid').waitFor()
  await page.getByRole('button', { name: '上个月' }).click()
  await page
    .locator('.day', { has: page.locator('use[href="#icon-building-store"]') })
    .first()
    .click()
  await page.locator('.action-row', { hasText: '到店' }).click()
  await page.getByText('查看消费详情').click()
  await expect(page.getByRole('dialog', { name: '单据明细' })).toContainText('顾清扬')
})
