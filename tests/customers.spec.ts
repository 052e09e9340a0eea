import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Customer } from '../web/core/records/customer'
import type { CustomerSearch } from '../web/core/records/customer-lists'
import { expect, personOf, signIn, test } from './support/app'

// Lists with several pages.
test.use({ demoSize: 'large' })

/** Sends a request to the merchant server as the page's user. */
const findCustomers = (page: Page, search: CustomerSearch): Promise<Customer[]> =>
  page.evaluate(async search => {
    const { val: token } = JSON.parse(localStorage.qyr_business_token)
    const { merchantId, user } = JSON.parse(localStorage.QYR_CRM_metadata).val
    const reply = await fetch(`/api/customer/${merchantId}/customer/search_new`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
      body: JSON.stringify({ dataRole: user.managerRole, ...search }),
    })
    return (await reply.json()).content
  }, search)
const ids = (customers: Customer[]) => customers.map(({ id }) => id).sort()

/** Returns the customers of a beautician in the first shop, in the order of the list. */
async function customersOf(page: Page, name: string) {
  const staff = await page.waitForFunction(name => {
    const { metadata } = JSON.parse(localStorage.QYR_CRM_metadata).val
    const stored = localStorage.getItem('QYR_CRM_metadata.user')
    const staff = stored ? JSON.parse(stored).val.records : metadata.user
    return staff?.find((each: { name: string }) => each.name === name)
  }, name)
  const { no, shopId } = await staff.jsonValue()
  const customers = await findCustomers(page, { pageSize: 999, shopIds: [shopId], beauticianNos: [no] })
  return customers.map(({ id }) => id)
}

const rows = (page: Page) => page.getByRole('main').last().getByRole('listitem')
/** Returns the number of loaded rows, including those that aren't rendered. */
const countLoadedRows = async (page: Page) => Number(await rows(page).first().getAttribute('aria-setsize'))
const scrollToEnd = (page: Page) =>
  page
    .locator('.refresh-list')
    .last()
    .evaluate(list => list.scrollTo(0, list.scrollHeight))

async function begin(page: Page, action: string) {
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByRole('button', { name: action, exact: true }).click()
}

test('classes that failed to load are reported instead of left out', async ({ page, merchant }) => {
  await page.route(/metadata\?.*scheme/, route => route.abort())
  await page.goto(`/_/as/${personOf(merchant, 'Shop owner').mobile}?to=/#/pagesA/member/memberSchema`)
  const again = page.getByRole('button', { name: '重试' })
  await expect(again).toBeVisible()
  await page.unrouteAll()
  await again.click()
  await expect(page.getByRole('heading', { name: '会员阶段' })).toBeVisible()
})

test('an adviser finds a customer and tags all but two of three pages; a failed request can be retried', async ({
  page,
  context,
  merchant,
}) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  const [one] = await findCustomers(page, { pageSize: 1, stageCodes: ['DANGER'] })
  const search = page.getByRole('dialog', { name: '查找顾客' })

  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  await search.getByRole('textbox').fill(one!.mobile!.slice(-4))
  await search.getByRole('textbox').press('Enter')
  await page.getByRole('dialog', { name: '搜索结果' }).getByRole('button', { name: one!.no }).click()
  await page.waitForURL(/memberDetail/)
  await page.goBack()
  await expect(page.getByText('共1位顾客')).toBeVisible()
  await expect(rows(page)).toContainText([one!.name])

  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  await search.getByRole('checkbox', { name: '会员', exact: true }).click()
  await search.getByRole('button', { name: '确认搜索' }).click()
  const members = await findCustomers(page, { pageSize: 999, stageCodes: ['MEMBER'] })
  await expect(page.getByText(`共${members.length}位顾客`)).toBeVisible()

  await begin(page, '设置标签')
  await scrollToEnd(page)
  await expect.poll(() => countLoadedRows(page)).toBe(40)
  await page.route(/search_new/, route => route.abort())
  await scrollToEnd(page)
  await page.getByRole('button', { name: '重试' }).waitFor()
  await page.unroute(/search_new/)
  await page.getByRole('button', { name: '重试' }).click()
  await expect.poll(() => countLoadedRows(page)).toBe(60)

  await page.getByRole('checkbox', { name: '全选' }).click()
  for (const place of [36, 38]) await rows(page).getByText(members[place]!.no!).click()
  await expect(page.getByText('已选择58位顾客')).toBeVisible()
  await page.getByRole('button', { name: '确认' }).click()

  const before = await findCustomers(page, { pageSize: 999, tags: ['POST_SURGERY'] })
  const tags = page.getByRole('dialog', { name: '设置标签' })
  await tags.getByRole('checkbox', { name: '术后恢复' }).click()
  await context.setOffline(true)
  await tags.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await context.setOffline(false)
  await tags.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()

  const ticked = members.slice(0, 60).filter((_, place) => place !== 36 && place !== 38)
  const others = before.filter(customer => !ticked.some(({ id }) => id === customer.id))
  expect(ids(await findCustomers(page, { pageSize: 999, tags: ['POST_SURGERY'] }))).toEqual(ids([...ticked, ...others]))
  // the scroll position is kept
  await expect(rows(page).getByText(members[36]!.no!)).toBeInViewport()
})

test('an adviser sees in the list what customers have paid, a beautician doesn’t', async ({ page, merchant }) => {
  for (const [title, facts] of [
    ['Adviser', /现金总额 ¥/],
    ['Beautician', /上次到店/],
  ] as const) {
    await signIn(page, personOf(merchant, title))
    await page.getByText('顾客', { exact: true }).first().click()
    await page.getByRole('button', { name: '总会员数' }).last().click()
    await page.getByRole('button', { name: '排序' }).click()
    await page.getByRole('button', { name: '现金总额从多到少' }).click()
    await expect(rows(page).first()).toContainText(facts)
    await expect(page.getByText(/现金总额 ¥/)).toHaveCount(title === 'Adviser' ? await rows(page).count() : 0)
  }
})

test("head office reassigns a former employee's customers to two colleagues", async ({ page, context, merchant }) => {
  const leaver = await controlsAt(merchant.url).dismissColleague(personOf(merchant, 'Beautician'))
  await signIn(page, personOf(merchant, 'Head office'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page.getByRole('tab', { name: '分配' }).click()
  const staff = rows(page).filter({ hasText: '美容师' })
  const figure = (name: string) => staff.filter({ hasText: name }).locator('.count')
  await staff.first().waitFor()
  const [first, second] = (await staff.locator('b.cut').allInnerTexts()) as [string, string]
  const [all, firsts, seconds] = await Promise.all([leaver, first, second].map(name => customersOf(page, name)))
  await scrollToEnd(page)
  await expect(staff.filter({ hasText: leaver })).toContainText('已离职')
  await expect(figure(leaver)).toHaveText(`${all!.length}位`)

  const sheet = page.getByRole('dialog', { name: '顾客分配' })
  async function chooseFor(name: string) {
    await page.getByRole('checkbox', { name: '全选' }).click()
    await page.getByRole('button', { name: '确认' }).click()
    await sheet.getByRole('checkbox', { name }).click()
    await expect(sheet.getByRole('checkbox', { name: leaver })).toBeHidden()
  }

  await staff.filter({ hasText: leaver }).click()
  await expect(page.getByText(`共${all!.length}位顾客`)).toBeVisible()
  await begin(page, '顾客分配')
  await chooseFor(first)
  await context.setOffline(true)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await context.setOffline(false)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText(`共${all!.length - 20}位顾客`)).toBeVisible()

  await begin(page, '顾客分配')
  await expect
    .poll(async () => {
      await scrollToEnd(page)
      return countLoadedRows(page)
    })
    .toBe(all!.length - 20)
  await chooseFor(second)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('没有数据哟~')).toBeVisible()

  await page.getByRole('button', { name: '返回' }).click()
  await expect(figure(leaver)).toBeHidden()
  // Other employees of these customers stay.
  await expect(figure(first)).toHaveText(`${new Set([...firsts!, ...all!.slice(0, 20)]).size}位`)
  await expect(figure(second)).toHaveText(`${new Set([...seconds!, ...all!.slice(20)]).size}位`)
})
