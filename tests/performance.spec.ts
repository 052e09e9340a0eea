import { expect, fenIn, personOf, signIn, test } from './support/app'

// In the small set, only some employees are in the rankings.
test.use({ demoSize: 'large' })

test('an owner opens the bills behind a figure of home, and its parts', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  const tile = page.locator('.kpi-tile').first()
  await expect(tile.locator('strong')).toContainText(/\d/)
  const onHome = await fenIn(tile.locator('strong'))
  await tile.click()

  const cash = page.locator('.figure-section').filter({ has: page.getByRole('button', { name: /^现金( 明细)?$/ }) })
  // Home shows whole yuan.
  await expect.poll(async () => Math.round((await fenIn(cash.locator('.value'))) / 100) * 100).toBe(onHome)
  await cash.getByRole('button', { name: /^现金( 明细)?$/ }).click()
  const bill = cash.locator('.entry-card').first()
  const amount = await bill.locator('b').innerText()
  await bill.getByRole('button', { name: /的单据$/ }).click({ position: { x: 200, y: 60 } })
  await expect(page.getByRole('dialog', { name: '单据明细' })).toContainText(amount)
  await page.goBack()

  await page.getByRole('button', { name: /^现金.*构成$/ }).click()
  const parts = page.getByRole('dialog', { name: '现金业绩' })
  await expect(parts.locator('.figure-section .fold')).toHaveText(['开卡', '充值', '卖品', '项目'])
})

test('the ranking starts with the figure from which the owner comes', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Shop owner'))
  await page.locator('.kpi-tile', { hasText: '拓客' }).click()
  await page.locator('.ranking-link').click()
  const tab = page.getByRole('tab', { name: '拓客' })
  await expect(tab).toHaveAttribute('aria-selected', 'true')
  await expect(tab).toBeInViewport({ ratio: 1 })
})

test('a beautician finds her place in the ranking, and never sees the figures of another month', async ({ page, merchant }) => {
  const { name, mobile } = personOf(merchant, 'Beautician')
  await signIn(page, { mobile })
  await page.evaluate(() => void (location.hash = '/pagesG/ranked/index'))
  const choose = async (preset: string) => {
    await page.getByRole('button', { name: /^日期/ }).click()
    await page.getByRole('radio', { name: preset }).click()
    await page.getByRole('button', { name: '确认' }).click()
  }
  await choose('上月')
  const own = page.locator('.own-rank')
  await expect(own).toContainText(/第\d+名/)
  const [, place] = (await own.innerText()).match(/第(\d+)名/) ?? []
  const row = page.locator('.ranked-row', { hasText: name })
  await expect(row.getByLabel(`第${place}名`)).toBeVisible()
  await expect(own.locator('strong')).toHaveText(await row.locator('strong').innerText())

  await page.route(/user_ranking/, route => route.abort())
  await choose('昨日')
  await expect(page.getByText('重试').first()).toBeVisible()
  await expect(page.locator('.ranked-row')).toHaveCount(0)
})

test('a beautician writes her daily report in two steps, and reads what her adviser says about it', async ({ page, merchant }) => {
  const open = async (title: string) => {
    await signIn(page, personOf(merchant, title))
    await page.evaluate(() => void (location.hash = '/pagesG/report/index'))
    await expect(page.getByRole('heading', { name: '汇报记录' })).toBeVisible()
  }
  const confirm = () => page.getByRole('button', { name: '确认' }).last().click()
  await open('Beautician')
  const addToday = async () => {
    await page.getByRole('button', { name: '新建汇报' }).click()
    await page.getByRole('dialog').getByText('日报', { exact: true }).click()
    await confirm()
  }
  await addToday()
  const fields = page.locator('.report-form textarea')
  await fields.first().fill('四位顾客都约好了下次护理')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('明天的安排是必填项')).toBeVisible()
  await fields.last().fill('回访上周到店的顾客')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('内容已保存可在汇报记录中查看')).toBeVisible()
  await page.goBack()
  await expect(fields).toHaveCount(0)

  await addToday()
  await expect(fields.first()).toHaveValue('四位顾客都约好了下次护理')
  await fields.last().fill('整理产品柜')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('内容已保存可在汇报记录中查看')).toBeVisible()
  await page.goBack()
  await expect(fields).toHaveCount(0)

  await addToday()
  await expect(fields.last()).toHaveValue('整理产品柜')
  await page.getByRole('button', { name: '提交' }).click()
  await confirm()
  await expect(fields).toHaveCount(0)

  await open('Adviser')
  await page.locator('.list-card .title').first().click()
  await expect(page.getByText('四位顾客都约好了下次护理')).toBeVisible()
  await page.getByRole('button', { name: '批注', exact: true }).click()
  await page.locator('textarea').fill('辛苦了，回访做得很细致')
  await page.getByRole('button', { name: '完成批注' }).click()
  await expect(page.locator('.annotations')).toContainText('辛苦了，回访做得很细致')

  await open('Beautician')
  await expect(page.locator('.list-card').first().getByRole('img', { name: '未读' })).toBeVisible()
  await page.locator('.list-card .title').first().click()
  await expect(page.locator('.annotations')).toContainText('辛苦了，回访做得很细致')
})
