import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'

const openPage = (page: Page, name: string) => page.goto(`/#/pagesG/more/${name}`)

test('an adviser plans a customer’s day although the network fails, and the bill completes the plan', async ({ page, merchant }) => {
  const beautician = personOf(merchant, 'Beautician')
  const { name, mobile } = await controlsAt(merchant.url).book(beautician)
  await signIn(page, personOf(merchant, 'Adviser'))
  await openPage(page, 'adviserPhase')
  const row = page.locator('.day-line').filter({ hasText: name })

  await page.getByRole('button', { name: '全部业绩' }).click()
  await page.getByRole('dialog').getByText('今日有预约').click()
  // The booking is in the evening, so its row may only exist after scrolling.
  await expect(async () => {
    if (!(await row.count()))
      await page
        .locator('.refresh-list')
        .last()
        .evaluate(list => list.scrollBy(0, 300))
    await expect(row).toBeVisible({ timeout: 500 })
  }).toPass()
  await row.getByRole('button', { name: '计划' }).click()
  const card = page.locator('.plan-card').filter({ hasText: name })
  const list = page.locator('.day-plan .refresh-list')
  const distance = async () => (await card.boundingBox())!.y - (await list.boundingBox())!.y
  await expect.poll(distance, 'the list opens at the customer').toBeLessThan(40)
  await card.getByRole('region', { name: '项目销售' }).getByRole('button', { name: '添加项目' }).click()
  await page.getByRole('checkbox', { name: '紧致提拉护理' }).click()
  await page.getByRole('button', { name: '完成' }).click()
  const added = card.getByRole('region', { name: '项目销售' }).getByRole('group', { name: '紧致提拉护理', exact: true })
  await added.getByRole('button', { name: '增加' }).click()
  await expect(added).toContainText('¥1,360')
  await card.getByRole('textbox', { name: '程度/原因' }).fill('换季松弛，介绍疗程')

  await page.context().setOffline(true)
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await expect(card.getByRole('textbox', { name: '程度/原因' })).toHaveValue('换季松弛，介绍疗程')
  await page.goBack()
  await page.getByRole('button', { name: '取消' }).last().click()
  await page.context().setOffline(false)
  await page.getByRole('button', { name: '保存' }).click()
  await expect(card).toBeHidden()
  await expect(row).toContainText('紧致提拉护理 x2')

  await page.getByRole('button', { name: '日', exact: true }).click()
  const totals = page.getByRole('region', { name: '本日统计' })
  const before = await totals.innerText()
  await controlsAt(merchant.url).settleBooking({ customer: mobile })
  await expect(row).toContainText('已结算')
  await expect(row).toContainText('到店')
  await expect(totals).not.toHaveText(before)
  await expect(row.locator('li').filter({ hasText: '耗卡' }).first().locator('.ok')).toBeVisible()
})

test('an adviser’s rejected target isn’t shown as saved', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openPage(page, 'adviserPhase')
  const target = page.getByRole('button', { name: /^编辑 业绩/ })
  const before = await target.innerText()
  await target.click()
  const editor = page.getByRole('dialog', { name: '业绩' })
  await editor.getByRole('textbox').fill('88000')
  const reply = { code: 'PLAN_LOCKED', message: '目标已锁定', success: false, content: null }
  await page.route(/first\/user_month_kpi/, route => route.fulfill({ json: reply }), { times: 1 })
  await editor.getByRole('button', { name: '确认' }).last().click()
  await expect(page.getByText('目标已锁定')).toBeVisible()
  await expect(editor.getByRole('textbox')).toHaveValue('88000')
  await editor.getByRole('button', { name: '确认' }).last().click()
  await expect(target).toContainText('/88,000')
  expect(before).not.toContain('/88,000')
})

test('a quick change of shop and month never shows the figures of another one', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await openPage(page, 'shopownerPlan')
  const years = page.locator('.years')
  await years.waitFor()
  const first = await years.innerText()

  // The response about the second shop arrives after the one about the third shop.
  const answers: Promise<unknown>[] = []
  await page.route(/report\/month\/shop/, route => {
    const delay = answers.length % 2 ? 0 : 2000
    const answer = new Promise(resolve => setTimeout(resolve, delay)).then(async () => route.fulfill({ response: await route.fetch() }))
    answers.push(answer)
    return answer
  })
  for (const [from, to] of [
    ['徐汇店', '静安店'],
    ['静安店', '浦东店'],
  ]) {
    await page.getByRole('button', { name: from, exact: true }).click()
    await page.getByRole('dialog').getByText(to!, { exact: true }).click()
    await expect(page.getByRole('button', { name: to, exact: true })).toBeVisible()
  }
  await years.waitFor()
  const third = await years.innerText()
  expect(third).not.toBe(first)

  // The response about the previous month is also late.
  const title = page.getByRole('heading', { name: /^\d{4}年/ })
  const thisMonth = await title.innerText()
  for (const days of [-31, 0]) {
    const month = new Date(Date.now() + days * 86_400_000)
    await page.getByRole('button', { name: /^月份/ }).last().click()
    if (month.getFullYear() < new Date().getFullYear()) await page.getByRole('button', { name: '上一年' }).click()
    if (!days && new Date(Date.now() - 31 * 86_400_000).getFullYear() < month.getFullYear())
      await page.getByRole('button', { name: '下一年' }).click()
    await page.getByRole('button', { name: `${month.getMonth() + 1}月`, exact: true }).click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
  }
  await Promise.all(answers)
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await expect(title).toHaveText(thisMonth)
  await expect(years).toHaveText(third.replaceAll('\n', ''))
})

test('the totals of a shop disappear while those of another one are loading', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await openPage(page, 'shopownerPhase')
  const totals = page.getByRole('region', { name: /^总数/ })
  await expect(totals).toContainText('¥')
  let answerNow = () => {}
  await page.route(/report\/month_target/, async route => {
    await new Promise<void>(resolve => (answerNow = resolve))
    await route.fallback()
  })
  await page.getByRole('button', { name: '徐汇店', exact: true }).click()
  await page.getByRole('dialog').getByText('静安店', { exact: true }).click()
  await expect(totals).not.toContainText(/\d/)
  answerNow()
  await expect(totals).toContainText('¥')
})

test('a shop’s counts list as many customers, and a customer’s new target reaches the list', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await openPage(page, 'shopownerPlan')
  const members = page.getByRole('button', { name: /^编辑 新会员/ })
  const count = Number((await members.innerText()).match(/(\d+)\s*\/\d/)![1])
  await page.getByRole('button', { name: '更多详情' }).click()
  await page.getByRole('tab', { name: '新会员' }).click()
  await expect(page.locator('.counted-customer-list li')).toHaveCount(count)

  await openPage(page, 'shopownerPhase')
  const row = page.locator('.customer-target-row').first()
  await row.click()
  const details = page.getByRole('dialog', { name: '顾客目标详情' })
  await details.getByRole('button', { name: '次数目标' }).click()
  const editor = page.getByRole('dialog', { name: '编辑目标' })
  await editor.getByRole('textbox').fill('2.5')
  await editor.getByRole('button', { name: '确认' }).last().click()
  await expect(page.getByText('次数目标必须是大于0的整数！')).toBeVisible()
  await editor.getByRole('textbox').fill('9')
  await editor.getByRole('button', { name: '确认' }).last().click()
  await expect(details.getByRole('button', { name: '次数目标' })).toContainText('9')
  await page.goBack()
  await expect(row).toContainText('/9')
})
