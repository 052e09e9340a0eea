import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Merchant } from '../tools/steps/merchant.mjs'
import { dayText, expect, personOf, signIn, test } from './support/app'
import { dragFinger, lineBetween, middleOf } from './support/pointer'

/** The cell of a day in the month, and of a day in the roster. */
const today = (page: Page) => page.locator('[data-day][aria-current=date]')

/** The cells of a day of next month in the roster, one for each employee. */
function inNextMonth(page: Page, day: number) {
  const today = new Date()
  return page.locator(`[data-day="${dayText(new Date(today.getFullYear(), today.getMonth() + 1, day))}"]`)
}

async function scanEntrance(page: Page, merchant: Merchant, mobile: string) {
  await page.getByRole('button', { name: '扫码打卡' }).click()
  await page.getByLabel('编码').fill(await controlsAt(merchant.url).readEntranceCode({ mobile }))
  await page.getByRole('button', { name: '确定' }).click()
}

test.describe('abroad', () => {
  test.use({ timezoneId: 'America/Los_Angeles' })

  test('a new beautician checks in for the first time, without a shift, on a new phone, and the response is lost', async ({
    page,
    merchant,
  }) => {
    const newcomer = await controlsAt(merchant.url).createNewcomer(personOf(merchant, 'Beautician'))
    await signIn(page, newcomer)
    await page.getByText('考勤', { exact: true }).first().click()
    await expect(page.getByText('管理员还未为您设置任何班次')).toBeVisible()

    await scanEntrance(page, merchant, newcomer.mobile)
    await page.getByRole('button', { name: '取消操作' }).click()
    await scanEntrance(page, merchant, newcomer.mobile)
    await page.getByRole('button', { name: '确认' }).click()

    const sheet = page.getByRole('dialog', { name: '请选择' })
    await sheet.getByText('晚班 12:00-21:00').waitFor()
    await controlsAt(merchant.url).loseNext({ path: 'attendance_record?requestId' })
    await sheet.getByText('晚班 12:00-21:00').dblclick()
    await expect(page.getByRole('status')).toHaveText('打卡成功')

    await expect(today(page)).toContainText('晚')
    const card = page.locator('.attend-info')
    await expect(card).toContainText('晚班 12:00 ~ 21:00')
    await expect(card.getByText('未打卡')).toBeVisible()
    await expect(today(page)).toHaveAttribute('data-day', dayText(new Date()))

    // The same scan again checks nobody out.
    await scanEntrance(page, merchant, newcomer.mobile)
    await expect(page.getByRole('status')).toHaveText('打卡成功')
    await expect(card.getByText('未打卡')).toBeVisible()

    // The owner lets the beautician use another phone.
    await signIn(page, personOf(merchant, 'Shop owner'))
    await page.getByText('考勤', { exact: true }).first().click()
    await page.locator('.employee').first().waitFor()
    await page.locator('.table-scroller').evaluate(box => box.scrollTo(0, 9999))
    await page.locator('.employee').filter({ hasText: newcomer.name }).click()
    await page.getByRole('button', { name: '解绑打卡设备' }).click()
    await page.getByRole('button', { name: '确认解绑' }).click()
    await expect(page.getByRole('status')).toHaveText('解绑成功')
    await expect(page.getByRole('button', { name: '解绑打卡设备' })).toBeHidden()
  })
})

test('an owner plans next month for all employees, with a holiday', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByText('考勤', { exact: true }).first().click()
  await page.getByRole('button', { name: '下个月' }).click()
  const cells = (day: number) => inNextMonth(page, day)
  const selected = page.locator('.roster-cell.selected')
  await cells(2).first().waitFor()
  const scroller = page.locator('.table-scroller')
  const scrollTo = (x: number, y: number) => scroller.evaluate((box, place) => box.scrollTo(...place), [x, y] as const)

  // Late days, which have neither bookings nor a holiday yet. Scrolling selects nothing.
  await scrollTo(9999, 0)
  const { x, y } = await middleOf(cells(27).nth(3))
  await dragFinger(page, lineBetween({ x, y }, { x: x + 10, y: y - 120 }))
  await dragFinger(page, [await middleOf(cells(27).nth(3))], () => page.waitForTimeout(700))
  const foot = page.getByRole('button', { name: /^批量设置班次/ })
  await expect(foot).toHaveText('批量设置班次')
  await expect(selected).toHaveCount(0)

  // What is selected outlasts scrolling, and a refusal.
  await cells(27).first().tap()
  await cells(28).first().tap()
  await expect(foot).toContainText('2')
  await scrollTo(0, 9999)
  await expect(selected.first()).not.toBeInViewport()
  await scrollTo(9999, 0)
  await expect(selected).toHaveCount(2)

  const rows = page.locator('.employee')
  const names = new Set<string>()
  while (true) {
    const name = (await rows.allInnerTexts()).find(each => !names.has(each))
    if (!name) break
    names.add(name)
    await rows.filter({ hasText: name }).tap()
  }
  expect(names.size).toBe(12)
  await controlsAt(merchant.url).refuseNext({ path: 'shift_schedule' })
  for (const result of ['系统繁忙，请稍后再试', '排班成功']) {
    await foot.tap()
    await page.getByRole('dialog').getByText('全天班').tap()
    await expect(page.getByRole('status').filter({ hasText: result })).toBeVisible()
  }
  await expect(foot).toBeHidden()
  await scrollTo(9999, 9999)
  await expect(cells(28).last()).toHaveText('全')

  await scrollTo(9999, 0)
  await expect(cells(28).first()).toHaveText('全')
  await cells(28).first().tap()
  await page.getByRole('dialog').getByText('全员公休').tap()
  await expect(page.getByRole('columnheader').getByLabel('28 全员公休')).toBeVisible()
  await expect(cells(28).first()).toBeEmpty()
  await cells(28).first().tap()
  await page.getByRole('dialog').getByText('取消全员公休').tap()
  await expect(cells(28).first()).toHaveText('全')
  await page.getByRole('columnheader').filter({ hasText: '28' }).tap()
  await page.getByRole('dialog').getByText('全员公休').tap()
  await expect(cells(28).first()).toBeEmpty()

  // Cancelling a day off restores the shift before it. Although the response is lost, this shift can then be cancelled, too.
  const plan = async (choice: string) => {
    await cells(27).first().tap()
    await page.getByRole('dialog').getByText(choice, { exact: true }).tap()
  }
  await plan('休假')
  await expect(cells(27).first().getByLabel('休息')).toBeVisible()
  await page.route(/shift_schedule/, route => route.fetch().then(() => route.abort()), { times: 2 })
  for (const [choice, shown] of [
    ['取消休假', '全'],
    ['取消排班', ''],
  ] as const) {
    await plan(choice)
    await expect(cells(27).first()).toHaveText(shown)
  }
})

test('the roster of head office is shown again after a reload', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.getByText('考勤', { exact: true }).first().click()
  const shop = page.locator('.roster .shop')
  await shop.click()
  await page.getByRole('dialog').getByText('总部', { exact: true }).click()
  await expect(shop).toHaveText('总部')
  await page.reload()
  await expect(shop).toHaveText('总部')
})

test('an adviser sees the group, and can’t plan', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('考勤', { exact: true }).first().click()
  await page.getByRole('button', { name: '员工排班' }).click()
  await expect(page.locator('.employee').first()).toContainText('许知夏')
  await expect(page.getByRole('button', { name: '班次设置' })).toBeHidden()
  await page.getByRole('button', { name: '下个月' }).click()
  await inNextMonth(page, 2).last().tap()
  await expect(page.getByRole('status').filter({ hasText: '您没有权限设置或修改班次' })).toBeVisible()
})

test('an owner adds a shift and changes when employees can check in', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.getByText('考勤', { exact: true }).first().click()
  await page.getByRole('button', { name: '班次设置' }).click()
  const shifts = page.locator('.shift-settings section')
  await expect(shifts).toHaveCount(3)
  await page.getByRole('button', { name: '添加班次' }).click()
  const save = page.getByRole('button', { name: '确认保存' })
  const toast = (text: string) => expect(page.getByRole('status').filter({ hasText: text })).toBeVisible()
  await save.click()
  await toast('请输入班次名称！')
  await shifts.last().getByRole('textbox').fill('周末班')
  await shifts
    .last()
    .getByRole('button', { name: /班次时间/ })
    .click()
  await page.getByRole('dialog').getByText('确定').click()
  await save.click()
  await toast('班次设置成功')
  await expect(shifts).toHaveCount(0)

  await page.getByRole('button', { name: '班次设置' }).click()
  await expect(shifts).toHaveCount(4)
  await expect(shifts.last()).toContainText('09:00 ~ 18:00')
  await shifts
    .last()
    .getByRole('button', { name: /打卡时间段设置/ })
    .click()
  await save.last().click()
  await toast('班次设置成功')
  await expect(shifts.last()).toContainText('04:00 ~ 次日 03:50')
  await page.getByRole('button', { name: '删除周末班' }).click()
  await page.getByRole('button', { name: '删除', exact: true }).click()
  await toast('删除班次成功')
  await expect(shifts).toHaveCount(3)
})
