import type { Page } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'

// Plans with several pages of customers.
test.use({ demoSize: 'large' })

const address = '/#/pagesG/more/beauticianPhase'
async function openPlan(page: Page, person: Parameters<typeof signIn>[1]) {
  await signIn(page, person)
  await page.goto(address)
}

function monthFromNow(months: number) {
  const now = new Date()
  const date = new Date(now.getFullYear(), now.getMonth() + months, 1)
  return { year: date.getFullYear(), month: date.getMonth() + 1 }
}

async function chooseMonth(page: Page, { year, month }: { year: number; month: number }) {
  await page.getByRole('button', { name: /^月份/ }).click()
  const later = page.getByRole('button', { name: '下一年' })
  await later.waitFor()
  if (await page.getByText(`${year - 1}年`, { exact: true }).isVisible()) await later.click()
  if (await page.getByText(`${year + 1}年`, { exact: true }).isVisible()) await page.getByRole('button', { name: '上一年' }).click()
  await page.getByRole('button', { name: `${month}月`, exact: true }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
}

const editor = (page: Page) => page.getByRole('dialog', { name: '制定计划' })
const targetField = (page: Page, name: string) => page.getByRole('textbox', { name: `${name}目标` })

/** Plans a service for the first customers of the page that have no plan. */
async function planNext(page: Page, visits: number) {
  await page
    .getByRole('button', { name: /^制定计划，/ })
    .first()
    .click()
  const sheet = editor(page)
  for (let visit = 0; visit < visits; visit++) await sheet.getByRole('button', { name: '增加到店次数' }).click()
  await sheet.getByRole('button', { name: '选择项目' }).first().click()
  const picker = page.getByRole('dialog', { name: '选择项目' })
  await picker.getByRole('checkbox').first().click()
  await picker.getByText('完成', { exact: true }).click()
  return sheet
}

test('a plan is submitted despite lost responses, refused, corrected and approved from the notification', async ({
  page,
  browser,
  merchant,
}) => {
  test.slow()
  const next = monthFromNow(1)
  await openPlan(page, personOf(merchant, 'Beautician'))
  await chooseMonth(page, next)
  await targetField(page, '现金').fill('20000')
  await targetField(page, '人次').fill('3x0')
  await expect(targetField(page, '人次')).toHaveValue('30')

  let sheet = await planNext(page, 2)
  const target = sheet.getByRole('textbox', { name: '现金业绩目标' })
  const listPrice = Number(await target.inputValue())
  await sheet.getByRole('button', { name: /^增加.+的数量/ }).click()
  await expect(target).toHaveValue(String(listPrice * 2))
  await page.route(/second\/user_month_kpi_detail\?requestId/, route => route.fetch().then(() => route.abort()), { times: 2 })
  await sheet.getByRole('button', { name: '保存' }).click()
  await expect(sheet).toBeHidden()
  await expect(page.getByRole('button', { name: /^编辑，/ })).toHaveCount(1)

  // On the second page, the totals still include the customers of the first page.
  await page.getByRole('navigation', { name: '分页' }).getByRole('button', { name: '2', exact: true }).click()
  // The list returns to its top when the page has loaded.
  await expect(page.getByRole('button', { name: '员工全部顾客' })).toBeInViewport()
  await expect(page.getByRole('button', { name: /^编辑，/ })).toHaveCount(0)
  sheet = await planNext(page, 1)
  await sheet.getByRole('button', { name: '保存' }).click()
  await expect(sheet).toBeHidden()
  const both = `已拆分目标¥${(listPrice * 3).toLocaleString('zh-CN')}`
  await expect(page.getByText(both)).toBeVisible()

  await page.getByRole('button', { name: '提交审核' }).click()
  await expect(page.getByText('待审批').first()).toBeVisible()

  const adviser = await (await browser.newContext({ ...test.info().project.use, baseURL: merchant.url })).newPage()
  const openNotice = async () => {
    await signIn(adviser, personOf(merchant, 'Adviser'))
    await adviser.locator('.push-section').getByText('更多').click()
    await adviser
      .locator('.activity .row')
      .filter({ hasText: `提交了${next.month}月的顾客六期管理表` })
      .first()
      .getByRole('button')
      .click()
  }
  await openNotice()
  await adviser.getByRole('button', { name: '拒绝' }).click()
  await adviser.getByRole('textbox', { name: '原因' }).fill('现金目标偏低')
  await adviser.getByRole('dialog', { name: '原因' }).getByRole('button', { name: '拒绝' }).last().click()
  await expect(adviser.getByText('已拒绝').filter({ visible: true }).first()).toBeVisible()
  await expect(adviser.getByRole('button', { name: '通过' })).toBeHidden()

  // The beautician's page reloads by itself, with everything that was planned.
  await expect(page.getByText('现金目标偏低')).toBeVisible()
  await expect(targetField(page, '现金')).toHaveValue('20000')
  await expect(page.getByText(both)).toBeVisible()
  await targetField(page, '现金').fill('25000')
  await page.getByRole('button', { name: '提交审核' }).click()
  await expect(page.getByText('待审批').first()).toBeVisible()

  await openNotice()
  await expect(adviser.getByText('¥25,000')).toBeVisible()
  await adviser.getByRole('button', { name: '通过' }).click()
  await expect(adviser.getByText('已通过').filter({ visible: true }).first()).toBeVisible()
  await adviser.close()
  await expect(page.getByRole('button', { name: '结果呈现' }).first()).toBeVisible()
  await expect(page.getByText('/25,000')).toBeVisible()
})

test('a quick change of month saves nothing in another month', async ({ page, merchant }) => {
  const [first, second] = [monthFromNow(2), monthFromNow(3)]
  await openPlan(page, personOf(merchant, 'Beautician'))
  // The responses about the first month arrive last.
  await page.route(new RegExp(`second/user_month_kpi_detail\\?.*month=${first.month}\\b`), async route => {
    await new Promise(resolve => setTimeout(resolve, 1500))
    await route.fallback()
  })
  const late = page.waitForResponse(new RegExp(`second/user_month_kpi_detail\\?.*month=${first.month}\\b`))
  await chooseMonth(page, first)
  await chooseMonth(page, second)
  await targetField(page, '消卡').fill('8000')
  await (await late).finished()
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await expect(targetField(page, '消卡')).toHaveValue('8000')

  const sent = page.waitForRequest(request => request.method() === 'POST' && /second\/user_month_kpi/.test(request.url()))
  await page.goBack()
  await page.getByRole('button', { name: '保存', exact: true }).click()
  expect((await sent).postDataJSON()).toMatchObject({ ...second, status: 'NORMAL', kpi: { serviceKpi: 800_000 } })
  await page.waitForURL(/dashboard/)
})

test('managers see the same results as the beautician, and the bills behind them', async ({ page, merchant }) => {
  await page.goto(`/_/as/${personOf(merchant, 'Shop owner').mobile}?to=/#/pagesG/more/jurisdictionPhase`)
  // Chooses the last month, because the results of the current one aren't complete.
  await chooseMonth(page, monthFromNow(-1))
  const { name } = personOf(merchant, 'Beautician')
  const row = page.getByRole('row').filter({ hasText: name })
  const cash = await row.locator('.plan-figure').first().locator('b').innerText()
  await page.getByText(name).first().click()
  const panel = page.getByRole('dialog', { name: '美容师目标管理' })
  await expect(panel.locator('.target-figure').first()).toContainText(`¥${cash}/`)

  const visited = panel.locator('.page-card.line').filter({ has: page.locator('.target-figure', { hasText: /^到店次数\d+%[1-9]/ }) })
  await visited.first().getByRole('button', { name: '结果呈现' }).click()
  const results = page.getByRole('dialog', { name: '结果呈现' })
  await results.locator('.report-cell-no').first().click()
  const bill = page.getByRole('dialog', { name: '单据明细' })
  await expect(bill).toBeVisible()
  await page.goBack()
  await expect(bill).toBeHidden()
  await page.goBack()
  await expect(results).toBeHidden()

  await panel.getByRole('button', { name: '全部' }).click()
  const phases = page.getByRole('dialog', { name: '筛选标签' })
  for (const phase of ['销售期', '铺垫期', '感动期', '问题期', '红灯预警期']) await phases.getByRole('checkbox', { name: phase }).click()
  await phases.getByText('确定', { exact: true }).click()
  await expect(panel.getByRole('button', { name: '效果跟进期', exact: true })).toBeVisible()
  await expect(panel.locator('.page-card.line .phases').first()).toHaveText('效果跟进期')
})
