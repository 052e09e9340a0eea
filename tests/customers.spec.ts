import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Customer } from '../web/core/records/customer'
import type { CustomerSearch } from '../web/core/records/customer-lists'
import type { Id } from '../web/core/wire'
import { expect, personOf, signIn, test } from './support/app'

/** Asks the merchant's server itself, as who is signed in on the page. */
const ask = (page: Page, search: CustomerSearch): Promise<Customer[]> =>
  page.evaluate(async search => {
    const { val: token } = JSON.parse(localStorage.qyr_business_token)
    const { merchantId, user } = JSON.parse(localStorage.QYR_CRM_metadata).val
    const reply = await fetch(`/api/customer/${merchantId}/customer/search_new`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', 'Authorization': `Bearer ${token}` },
      body: JSON.stringify({ dataRole: user.managerRole, ...search }),
    })
    return (await reply.json()).content
  }, search)
const ids = (customers: Customer[]) => customers.map(({ id }) => id).sort()

/** The customers of a beautician in the first shop, in the order of the list. */
async function customersOf(page: Page, name: string) {
  const staff = await page.waitForFunction(name => {
    const { metadata } = JSON.parse(localStorage.QYR_CRM_metadata).val
    return metadata.user?.find((each: { name: string }) => each.name === name)
  }, name)
  const { no, shopId } = await staff.jsonValue()
  const customers = await ask(page, { pageSize: 999, shopIds: [shopId], beauticianNos: [no] })
  return customers.map(({ id }) => id)
}

const rows = (page: Page) => page.getByRole('main').last().getByRole('listitem')
/** How many rows the list has, drawn or not. */
const loaded = async (page: Page) => Number(await rows(page).first().getAttribute('aria-setsize'))
const toEnd = (page: Page) => page.locator('.refresh-list').last().evaluate(list => list.scrollTo(0, list.scrollHeight))

async function begin(page: Page, action: string) {
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByRole('button', { name: action, exact: true }).click()
}

test('classes that could not be read are missed, not left out', async ({ page, merchant }) => {
  await page.route(/metadata\?.*scheme/, route => route.abort())
  await page.goto(`/_/as/${personOf(merchant, 'Shop owner').mobile}?to=/#/pagesA/member/memberSchema`)
  const again = page.getByRole('button', { name: '重试' })
  await expect(again).toBeVisible()
  await page.unrouteAll()
  await again.click()
  await expect(page.getByRole('heading', { name: '会员阶段' })).toBeVisible()
})

test('an adviser finds a customer, and tags all but two of three pages; what fails on the way is only tried again', async ({
  page,
  context,
  merchant,
}) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByRole('button', { name: '顾客', exact: true }).click()
  const [one] = await ask(page, { pageSize: 1, stageCodes: ['DANGER'] })
  const search = page.getByRole('dialog', { name: '查找顾客' })

  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  await search.getByRole('textbox').fill(one!.mobile!.slice(-4))
  await search.getByRole('textbox').press('Enter')
  await page.getByRole('dialog', { name: '搜索结果' }).getByRole('button', { name: one!.no }).click()
  await expect(page.getByText('共1位顾客')).toBeVisible()
  await expect(rows(page)).toContainText([one!.name])

  await page.getByRole('button', { name: '档案号 / 手机号 / 姓名' }).click()
  await search.getByRole('checkbox', { name: '会员', exact: true }).click()
  await search.getByRole('button', { name: '确认搜索' }).click()
  const members = await ask(page, { pageSize: 999, stageCodes: ['MEMBER'] })
  await expect(page.getByText(`共${members.length}位顾客`)).toBeVisible()

  await begin(page, '设置标签')
  await toEnd(page)
  await expect.poll(() => loaded(page)).toBe(40)
  await context.setOffline(true)
  await toEnd(page)
  await page.getByRole('button', { name: '重试' }).waitFor()
  await context.setOffline(false)
  await page.getByRole('button', { name: '重试' }).click()
  await expect.poll(() => loaded(page)).toBe(60)

  await page.getByRole('checkbox', { name: '全选' }).click()
  for (const place of [36, 38]) await rows(page).getByText(members[place]!.no!).click()
  await expect(page.getByText('已选择58位顾客')).toBeVisible()
  await page.getByRole('button', { name: '确认' }).click()

  const before = await ask(page, { pageSize: 999, tags: ['POST_SURGERY'] })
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
  expect(ids(await ask(page, { pageSize: 999, tags: ['POST_SURGERY'] }))).toEqual(ids([...ticked, ...others]))
  // she is still where she was
  await expect(rows(page).getByText(members[36]!.no!)).toBeInViewport()
})

test('what customers have paid stands in the list for an adviser, not for a beautician, who sees it nowhere', async ({ page, merchant }) => {
  for (const [title, facts] of [['Adviser', /现金总额 ¥/], ['Beautician', /上次到店/]] as const) {
    await signIn(page, personOf(merchant, title))
    await page.getByRole('button', { name: '顾客', exact: true }).click()
    await page.getByRole('button', { name: '总会员数' }).last().click()
    await page.getByRole('button', { name: '排序' }).click()
    await page.getByRole('button', { name: '现金总额从多到少' }).click()
    await expect(rows(page).first()).toContainText(facts)
    await expect(page.getByText(/现金总额 ¥/)).toHaveCount(title === 'Adviser' ? await rows(page).count() : 0)
  }
})

test("head office shares a leaver's customers out between two colleagues", async ({ page, context, merchant }) => {
  const leaver = await controlsAt(merchant.url).dismissColleague(personOf(merchant, 'Beautician'))
  await signIn(page, personOf(merchant, 'Head office'))
  await page.getByRole('button', { name: '顾客', exact: true }).click()
  await page.getByRole('tab', { name: '分配' }).click()
  const staff = rows(page).filter({ hasText: '美容师' })
  const figure = (name: string) => staff.filter({ hasText: name }).locator('.count')
  await staff.first().waitFor()
  const [first, second] = (await staff.locator('b.cut').allInnerTexts()) as [string, string]
  const [hers, firsts, seconds] = await Promise.all([leaver, first, second].map(name => customersOf(page, name)))
  await toEnd(page)
  await expect(staff.filter({ hasText: leaver })).toContainText('已离职')
  await expect(figure(leaver)).toHaveText(`${hers!.length}位`)

  const sheet = page.getByRole('dialog', { name: '顾客分配' })
  async function chooseFor(name: string) {
    await page.getByRole('checkbox', { name: '全选' }).click()
    await page.getByRole('button', { name: '确认' }).click()
    await sheet.getByRole('checkbox', { name }).click()
    await expect(sheet.getByRole('checkbox', { name: leaver })).toBeHidden()
  }

  await staff.filter({ hasText: leaver }).click()
  await expect(page.getByText(`共${hers!.length}位顾客`)).toBeVisible()
  await begin(page, '顾客分配')
  await chooseFor(first)
  await context.setOffline(true)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('当前网络异常')).toBeVisible()
  await context.setOffline(false)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText(`共${hers!.length - 20}位顾客`)).toBeVisible()

  await begin(page, '顾客分配')
  await expect.poll(async () => {
    await toEnd(page)
    return loaded(page)
  }).toBe(hers!.length - 20)
  await chooseFor(second)
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('没有数据哟~')).toBeVisible()

  await page.getByRole('button', { name: '返回' }).click()
  await expect(figure(leaver)).toBeHidden()
  // some were in the hands of two, and now are in one's
  const [forFirst, forSecond] = [hers!.slice(0, 20), hers!.slice(20)]
  const now = (before: Id[], given: Id[], gone: Id[]) => new Set([...before.filter(id => !gone.includes(id)), ...given]).size
  await expect(figure(first)).toHaveText(`${now(firsts!, forFirst, forSecond)}位`)
  await expect(figure(second)).toHaveText(`${now(seconds!, forSecond, forFirst)}位`)
})
