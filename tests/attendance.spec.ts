import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Merchant } from '../tools/steps/merchant.mjs'
import { expect, personOf, signIn, test } from './support/app'

/** The cell of a day in the month, and of a day in the roster. */
const today = (page: Page) => page.locator('[data-day][aria-current=date]')

async function scanEntrance(page: Page, merchant: Merchant, mobile: string) {
  await page.getByRole('button', { name: '扫码打卡' }).click()
  await page.getByLabel('编码').fill(await controlsAt(merchant.url).readEntranceCode({ mobile }))
  await page.getByRole('button', { name: '确定' }).click()
}

test.describe('abroad', () => {
  test.use({ timezoneId: 'America/Los_Angeles' })

  test('a new beautician checks in for the first time, without a shift, on a new phone, and the response is lost', async ({ page, merchant }) => {
    const newcomer = await controlsAt(merchant.url).findNewcomer(personOf(merchant, 'Beautician'))
    await signIn(page, newcomer)
    await page.getByText('考勤', { exact: true }).first().click()
    await expect(page.getByText('管理员还未为您设置任何班次')).toBeVisible()

    await scanEntrance(page, merchant, newcomer.mobile)
    await page.getByRole('button', { name: '取消操作' }).click()
    await scanEntrance(page, merchant, newcomer.mobile)
    await page.getByRole('button', { name: '确认' }).click()

    const sheet = page.getByRole('dialog', { name: '请选择' })
    await sheet.getByText('晚班 12:00-21:00').waitFor()
    let sent = 0
    await page.route(/attendance_record$/, async route => {
      sent++
      await route.fetch()
      await route.abort()
    })
    await sheet.getByText('晚班 12:00-21:00').dblclick()
    await expect(page.getByRole('status')).toHaveText('打卡成功')
    expect(sent).toBe(1)

    await expect(today(page)).toContainText('晚')
    const card = page.locator('.attend-info')
    await expect(card).toContainText('晚班 12:00 ~ 21:00')
    await expect(card.getByText('未打卡')).toBeVisible()
    const shanghai = new Intl.DateTimeFormat('en-CA', { timeZone: 'Asia/Shanghai' }).format(Date.now())
    await expect(today(page)).toHaveAttribute('data-day', shanghai.replaceAll('-', '/'))

    // The same scan again checks nobody out.
    await page.unroute(/attendance_record$/)
    await scanEntrance(page, merchant, newcomer.mobile)
    await expect(page.getByRole('status')).toHaveText('打卡成功')
    await expect(card.getByText('未打卡')).toBeVisible()
  })
})
