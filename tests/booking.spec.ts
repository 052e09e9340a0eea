import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { dayText, expect, personOf, signIn, test } from './support/app'

const field = (page: Page, label: string) => page.locator('.info-row', { hasText: label })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Opens tomorrow's board and the booking form for a customer with several packages. */
async function begin(page: Page, customer: string) {
  await page.locator('.function-tile', { hasText: '预约' }).first().click()
  await button(page, '后一天').click()
  await button(page, '新建预约').click()
  await page.getByRole('textbox', { name: '搜索顾客' }).fill(customer)
  await button(page, '搜索').click()
  await page.locator('button.card').first().click()
}

/** Selects the first hour of the day. The form suggests the current time, and in the evening nobody is available after it. */
const firstHour = ['开始时间 Home', '结束时间 Home', '结束时间 ArrowDown']
const hourLater = ['结束时间 ArrowDown', '开始时间 ArrowDown']

/** Changes the hours of the booking. Each turn consists of the name of a wheel and the key to press. */
async function turnTime(page: Page, ...turns: string[]) {
  await field(page, '预约时间').click()
  for (const turn of turns) {
    const [name, key] = turn.split(' ')
    await page.getByRole('spinbutton', { name }).first().press(key!)
  }
  await button(page, '确定').click()
}

/** The beauticians in the adviser's group. The adviser can only change their bookings. */
const group = /苏晚晴|李怡萍|徐惠燕/

/** Selects an available employee of the group and returns the name. While all are busy, it moves the booking to the next hour. */
async function selectAvailableEmployee(page: Page) {
  const sheet = page.getByRole('dialog', { name: '选择员工' })
  const free = sheet.locator('.list-row', { hasText: '空闲' }).filter({ hasText: group }).first()
  for (;;) {
    await field(page, '预约员工').click()
    await sheet
      .getByText(/空闲|忙碌中|休假|[上下]班$/)
      .first()
      .waitFor()
    if (await free.isVisible()) break
    await sheet.getByText('取消').click()
    await turnTime(page, ...hourLater)
  }
  const name = await free.getByRole('radio').innerText()
  await free.click()
  await sheet.getByText('确认').click()
  await expect(field(page, '预约员工')).toContainText(name)
  return name
}

async function selectBed(page: Page) {
  await field(page, '床位').click()
  await page.getByRole('option').first().click()
  await expect(field(page, '床位')).toContainText('室/')
}

/** Opens a booking on the board. Taps below the name, which opens the customer, and retries while the board is reloading. */
const open = (page: Page, customer: string) =>
  expect(async () => {
    if (await page.getByText('预约详情').isVisible()) return
    const name = page.getByText(customer, { exact: true })
    await name.scrollIntoViewIfNeeded({ timeout: 1000 })
    const { x, y } = (await name.boundingBox())!
    await page.touchscreen.tap(x + 10, y + 45)
    await expect(page.getByText('预约详情')).toBeVisible({ timeout: 1000 })
  }).toPass()

test('an owner books a package with an available employee and a bed, moves the booking and cancels it', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await begin(page, '顾清扬')
  const course = page.getByRole('checkbox').filter({ hasNotText: '...等' }).first()
  await course.click()
  await turnTime(page, ...firstHour)
  await selectAvailableEmployee(page)
  await selectBed(page)
  await button(page, '确认预约').click()

  await open(page, '顾清扬')
  await expect(field(page, '预约日期')).toContainText('明天')
  const time = field(page, '预约时间').locator('.num')
  const before = await time.innerText()
  do await turnTime(page, ...hourLater)
  while (await field(page, '预约员工').locator('.a-tag').isVisible())
  await expect(time).not.toContainText(before)
  await selectBed(page)
  const after = await time.innerText()
  await button(page, '保存').click()
  await expect(page.getByText('预约详情')).toBeHidden()

  await open(page, '顾清扬')
  await expect(time).toContainText(after)
  await button(page, '取消预约').click()
  await page.getByRole('alertdialog').getByRole('button', { name: '取消预约' }).click()
  await expect(button(page, '新建预约')).toBeVisible()
  await expect(page.getByText('顾清扬', { exact: true })).toHaveCount(0)
})

test('of two simultaneous bookings of an employee one succeeds, and the other user gets an error and keeps the input', async ({
  browser,
  page,
  merchant,
}) => {
  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  const people = [
    [page, '顾清扬', 'Adviser'],
    [other, '江映雪', 'Beautician'],
  ] as const
  for (const [each, customer, title] of people) {
    await signIn(each, personOf(merchant, title))
    await begin(each, customer)
    await turnTime(each, ...firstHour)
    await each.getByRole('textbox', { name: '备注' }).fill('靠窗')
  }
  const wanted = await selectAvailableEmployee(page)
  expect(await selectAvailableEmployee(other)).toBe(wanted)

  await button(page, '确认预约').click()
  await expect(button(page, '新建预约')).toBeVisible()
  await button(other, '确认预约').click()
  await expect(other.getByText(`${wanted}在`)).toBeVisible()
  await expect(field(other, '预约员工')).toContainText('忙碌中')
  await expect(other.getByRole('textbox', { name: '备注' })).toHaveValue('靠窗')
  await selectAvailableEmployee(other)
  await button(other, '确认预约').click()
  await expect(button(other, '新建预约')).toBeVisible()
  await other.context().close()
})

test('the board shows a new booking on its day, and a colleague’s remark isn’t replaced without a question', async ({
  browser,
  page,
  merchant,
}) => {
  const other = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  await signIn(page, personOf(merchant, 'Shop owner'))
  await begin(page, '江映雪')
  await turnTime(page, ...firstHour)
  await field(page, '预约日期').click()
  const days = page.getByRole('dialog', { name: '选择日期' })
  await days.locator(`[data-day="${dayText(new Date(Date.now() + 3 * 86_400_000))}"]`).click()
  await days.getByText('确认').click()
  await button(page, '确认预约').click()
  await expect(page.locator('[data-entry]', { hasText: '江映雪' })).toBeInViewport()
  await open(page, '江映雪')

  await signIn(other, personOf(merchant, 'Adviser'))
  await other.locator('.function-tile', { hasText: '预约' }).first().click()
  for (const _ of [1, 2, 3]) await button(other, '后一天').click()
  await other
    .getByRole('button', { name: /未指定/ })
    .first()
    .click()
  await open(other, '江映雪')
  const remark = (on: Page) => on.getByRole('textbox', { name: '备注' })
  await remark(page).fill('靠窗')
  await remark(other).fill('对精油过敏')
  await button(other, '保存').click()
  await expect(other.getByText('预约详情')).toBeHidden()
  await button(page, '保存').click()
  await expect(page.getByRole('alertdialog')).toContainText('对精油过敏')

  await test.step('what the colleague changes while the question is open is kept', async () => {
    await open(other, '江映雪')
    await selectBed(other)
    await button(other, '保存').click()
    await expect(other.getByText('预约详情')).toBeHidden()
    await button(page, '替换').click()
    await expect(page.getByText('预约详情')).toBeHidden()
    await open(page, '江映雪')
    await expect(remark(page)).toHaveValue('靠窗')
    await expect(field(page, '床位')).toContainText('室/')
  })
  await other.context().close()
})

test('a booking whose response was lost is made once; a changed booking can be saved again', async ({ page, context, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await begin(page, '江映雪')
  await turnTime(page, ...firstHour)
  /** Carries out the next request, but drops its response and all others until the phone is online again. */
  const loseNext = (address: RegExp) =>
    page.route(
      address,
      async route => {
        await route.fetch()
        await context.setOffline(true)
        await route.abort()
      },
      { times: 1 },
    )
  await loseNext(/\/reservation\/\d+\/reservation\?requestId/)
  await button(page, '确认预约').click()
  const question = page.getByRole('alertdialog', { name: '还不确定是否已保存' })
  await expect(question).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByText('预约成功')).toBeVisible()

  await open(page, '江映雪')
  await loseNext(/\/reservation\/\d+\?requestId/)
  const remark = page.getByRole('textbox', { name: '备注' })
  await remark.fill('靠门')
  await button(page, '保存').click()
  await expect(page.getByText('请先查看预约')).toBeVisible()
  await context.setOffline(false)
  await remark.fill('靠窗')
  await button(page, '保存').click()
  await expect(page.getByText('预约修改成功')).toBeVisible()
  await open(page, '江映雪')
  await expect(remark).toHaveValue('靠窗')
})

test('a new customer is registered once although the sources loaded late and the response was lost', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.locator('.function-tile', { hasText: '预约' }).first().click()
  await button(page, '新建预约').click()
  await expect(page.getByRole('textbox', { name: '搜索顾客' })).toBeVisible()
  await page.route('**/metadata?modules=source*', route => route.abort(), { times: 1 })
  await button(page, '创建会员').click()
  await page.getByRole('textbox', { name: '姓名' }).fill('林晓棠')
  await button(page, '重试').click()
  await page.getByRole('textbox', { name: '手机' }).fill('+86 139 1234 5678')
  await expect(page.getByRole('textbox', { name: '手机' })).toHaveValue('13912345678')
  for (const label of ['部门', '顾客来源']) {
    await field(page, label).click()
    await page.getByRole('dialog', { name: label }).getByText('确定').click()
  }
  await controlsAt(merchant.url).loseNext({ path: '/customer?requestId' })
  await button(page, '保存').click()
  await expect(button(page, '确认预约')).toBeVisible()
  await expect(page.getByText('林晓棠')).toBeVisible()
})
