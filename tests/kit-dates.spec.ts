import type { Page } from '@playwright/test'
import { expect, openPiece, test } from './support/kit'

const open = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).tap()
const confirm = (page: Page) => page.getByRole('button', { name: /^确[认定]$/ }).tap()
const day = (page: Page, date: string) => page.locator(`[data-day="${date}"]:visible`)

test('a date range can cross the end of a year, whichever end is tapped first', async ({ page }) => {
  await openPiece(page, 'date-picker')
  await open(page, '跨年')
  for (const date of ['2026/12/20', '2026/12/31', '2027/01/09']) await expect(day(page, date)).toHaveAttribute('aria-pressed', 'true')
  await expect(day(page, '2027/01/10')).toHaveAttribute('aria-pressed', 'false')

  await page.locator('.month-list:visible').evaluate(list => list.scrollBy(0, 600))
  await day(page, '2027/02/06').tap()
  await expect(page.getByText('2027年', { exact: true })).toBeVisible()
  await page.locator('.month-list:visible').evaluate(list => list.scrollBy(0, -600))
  await day(page, '2026/12/30').tap()
  await confirm(page)
  await expect(page.getByText('["2026/12/30",39,"2027/02/06"]')).toBeVisible()
})

test('presets have to be confirmed, and a range that is too long is rejected but kept', async ({ page }) => {
  await page.clock.setFixedTime('2027-01-31T10:20:00')
  await openPiece(page, 'date-picker')
  await open(page, '最多 30 天')
  await open(page, '上月')
  await expect(day(page, '2026/12/31')).toHaveAttribute('aria-pressed', 'true')
  await open(page, '取消')

  await open(page, '最多 30 天')
  await expect(day(page, '2027/01/31')).toHaveAttribute('aria-pressed', 'true')
  await page.locator('.month-list:visible').evaluate(list => list.scrollBy(0, -100))
  await day(page, '2026/12/31').tap()
  await confirm(page)
  await expect(page.getByText('最多选择1个月查询')).toBeVisible()
  await day(page, '2027/01/01').tap()
  await day(page, '2027/01/31').tap()
  await confirm(page)
  await expect(page.getByText('["2027/01/01",31,"2027/01/31"]')).toBeVisible()
})

test('a shift can end after midnight, set by touch or keyboard', async ({ page }) => {
  await openPiece(page, 'time-picker')
  await open(page, '班次，可过午夜')
  const [startHour, , startDay, endHour, , endDay] = await page.getByRole('spinbutton').all()
  await expect(endDay!).toHaveAttribute('aria-valuetext', '次日')

  const { x, y, width, height } = (await endHour!.boundingBox())!
  await page.mouse.move(x + width / 2, y + height / 2)
  await page.mouse.down()
  await page.mouse.move(x + width / 2, y + height / 2 + 84, { steps: 8 })
  // without a pause the wheel would keep spinning
  await page.waitForTimeout(150)
  await page.mouse.up()
  await expect(endHour!).toHaveAttribute('aria-valuetext', '1时')
  for (let hour = 4; hour < 22; hour++) await startHour!.press('ArrowDown')
  await expect(startDay!).toHaveAttribute('aria-valuetext', '当日')
  await confirm(page)
  await expect(page.getByText('{"start":"22:00_0","end":"01:50_1"}')).toBeVisible()
})

test('of two options with the same name the selected one is returned, also after a search by initials', async ({ page }) => {
  await openPiece(page, 'picker')
  await open(page, '职位')
  await page.getByPlaceholder('请输入关键字搜索').fill('mrs')
  const wheel = page.getByRole('spinbutton')
  await expect(wheel).toHaveAttribute('aria-valuemax', '1')
  await wheel.press('ArrowDown')
  await confirm(page)
  await expect(page.getByText('selected[4]')).toBeVisible()
})

test('in landscape the selected day is visible above the time, and rotating keeps the month', async ({ page }) => {
  await page.setViewportSize({ width: 812, height: 375 })
  await page.clock.setFixedTime('2026-12-24T10:20:00')
  await openPiece(page, 'date-picker')
  await open(page, '日期和时间')
  await expect(day(page, '2026/12/24')).toBeInViewport({ ratio: 1 })
  await day(page, '2026/12/08').tap()
  await page.setViewportSize({ width: 375, height: 812 })
  await expect(day(page, '2026/12/01')).toBeInViewport({ ratio: 1 })
  await expect(day(page, '2027/01/01')).toBeInViewport()
})

test('the cross closes a sheet whose page doesn’t handle it', async ({ page }) => {
  await openPiece(page, 'date-picker')
  await open(page, '本周')
  const sheet = page.getByRole('dialog', { name: '选择日期' })
  await open(page, '关闭')
  await expect(sheet).toBeHidden()
})
