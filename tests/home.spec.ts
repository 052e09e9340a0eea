import type { Browser, Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import type { Merchant } from '../tools/steps/merchant.mjs'
import { expect, personOf, pullDown, signIn, test } from './support/app'

// In the small set, some users have no to-dos, and home doesn't show the section.
test.use({ demoSize: 'large' })

const titles = (page: Page) => page.locator('.dashboard h2')
const figure = (page: Page, name: string) => page.locator('.kpi-tile').filter({ hasText: name }).first()
const cash = async (page: Page) => Number((await figure(page, '现金').locator('strong').innerText()).replace(/[¥,]/g, ''))

async function openHomeAs(browser: Browser, merchant: Merchant, title: string) {
  const page = await (await browser.newContext({ baseURL: merchant.url })).newPage()
  await signIn(page, personOf(merchant, title))
  await expect(figure(page, '现金').locator('strong')).toHaveText(/\d/)
  return page
}

test('each role has its own home page, and a sale updates all figures it affects', async ({ browser, merchant }) => {
  test.slow()
  const expected = {
    'Head office': ['总部', ['常用', '业绩', '动态', '事件', '审计']],
    'Shop owner': ['徐汇店', ['常用', '业绩', '待办', '动态', '事件', '审计']],
    Adviser: ['高级顾问 · 徐汇店', ['常用', '业绩', '待办', '动态', '事件', '审计']],
    Beautician: ['资深美容师 · 徐汇店', ['常用', '业绩', '待办', '动态', '事件']],
    'Two merchants': ['顾问 · 静安店', ['常用', '业绩', '待办', '动态', '事件', '审计']],
  } as const
  const phones: { page: Page; before: number; title: string }[] = []
  for (const [title, [place, sections]] of Object.entries(expected)) {
    const page = await openHomeAs(browser, merchant, title)
    await expect(page.locator('.profile-bar')).toContainText(place)
    await expect(titles(page)).toContainText([...sections])
    await expect(titles(page)).toHaveCount(sections.length)
    phones.push({ page, before: await cash(page), title })
  }

  await controlsAt(merchant.url).sell({ ...personOf(merchant, 'Beautician'), amount: 123_400 })
  for (const { page, before, title } of phones) {
    const sold = title === 'Two merchants' ? 0 : 1234
    await pullDown(page)
    await expect.poll(() => cash(page), title).toBe(before + sold)
    await page.context().close()
  }
})

test('a booking made on another device updates the figures immediately', async ({ page, merchant }) => {
  const beautician = personOf(merchant, 'Beautician')
  const counted = page.waitForResponse(/reservation_num/)
  // The app sends a ping as soon as its socket is open. Earlier changes aren't announced to it.
  const isConnected = new Promise<unknown>(resolve => page.on('websocket', socket => socket.on('framesent', resolve)))
  await signIn(page, beautician)
  const { content } = await (await counted).json()
  await isConnected
  const badge = page.locator('.work-space .function-tile', { hasText: '预约' }).locator('em')
  await expect(badge).toHaveCount(content ? 1 : 0)
  await controlsAt(merchant.url).book(beautician)
  await expect(badge).toHaveText(String(content + 1))
})

test('a message is marked as read when its page is opened, or immediately if it has none', async ({ page, merchant }) => {
  const day = new Date().toISOString().slice(0, 10)
  const news = [
    ['TODO', 'TODO_ACTION', '今天还有5个待办'],
    ['RANKING', '', '本月排名第二'],
  ]
  const rows = news.map(([module, type, content], id) => ({ id, module, content, ext: { type } }))
  const told: string[] = []
  await page.route('**/crm_message**', route => {
    if (route.request().method() !== 'GET') told.push(route.request().postData() ?? '')
    return route.fulfill({ json: { code: 'SUCCESS', success: true, content: { [day]: rows }, count: 2 } })
  })
  await signIn(page, personOf(merchant, 'Adviser'))
  await expect(page.getByText('本月排名第二')).toBeVisible()
  expect(told).toEqual([])
  await page.getByRole('button', { name: '今天还有5个待办' }).click()
  await expect(page.getByRole('heading', { name: '待办事项' })).toBeVisible()
  await expect.poll(() => told).toEqual([expect.stringContaining('"ids":[0],"isRead":"Y"')])
  await page.goBack()
  await page.getByRole('button', { name: '本月排名第二' }).click()
  await expect.poll(() => told.at(-1)).toContain('"ids":[1],"isRead":"Y"')
})

test('each section shows why it is empty, and loads independently', async ({ page, merchant }) => {
  const refusal = { code: 'FAIL', message: '该门店已停用', content: null }
  await page.route('**/todo?**', () => new Promise(() => {}))
  await page.route('**/event_num**', route => route.fulfill({ json: refusal }))
  // Without the user's staff record, the figures can't be requested.
  await page.route(/\/user\/\d+\/user\/\d+/, route => route.abort(), { times: 2 })
  await signIn(page, personOf(merchant, 'Adviser'))
  await expect(page.locator('.section-card').filter({ hasText: '事件' }).getByText(refusal.message)).toBeVisible()
  await page.locator('.section-card').filter({ hasText: '业绩' }).getByRole('button', { name: '重试' }).click()
  await expect(figure(page, '现金').locator('strong')).toHaveText(/\d/)
})

test('opening home and returning to it repeat no requests, and taps work before the figures have loaded', async ({ page, merchant }) => {
  const { slowDown } = controlsAt(merchant.url)
  const asked: string[] = []
  page.on('request', request => request.url().includes('/api/') && asked.push(request.url()))
  const figures = figure(page, '现金').locator('strong')

  await signIn(page, personOf(merchant, 'Shop owner'))
  await expect(page.getByText('完成率')).toBeVisible()
  expect(asked).toEqual([...new Set(asked)])

  await slowDown({ ms: 2000 })
  await page.reload()
  await page.getByRole('button', { name: '更多' }).first().click()
  await expect(page.getByRole('heading', { name: '工作台' })).toBeVisible()
  await slowDown({ ms: 0 })
  await page.getByRole('button', { name: '返回' }).click()
  await expect(figures).toHaveText(/\d/)

  const list = page.locator('.dashboard-scroll')
  await list.evaluate(element => (element.scrollTop = 200))
  await page.getByRole('button', { name: '我的' }).click()
  await expect(page.getByText('退出登录')).toBeVisible()
  await page.waitForTimeout(500)
  asked.length = 0
  let reply = () => {}
  const canReply = new Promise<void>(resolve => (reply = resolve))
  await page.route('**/api/**', async route => {
    await canReply
    await route.continue()
  })
  await page.getByRole('button', { name: '返回' }).click()
  await expect(figures).toHaveText(/\d/)
  reply()
  expect(await list.evaluate(element => element.scrollTop)).toBe(200)
  await expect.poll(() => asked.length).toBeGreaterThan(3)
  await page.waitForTimeout(500)
  expect(asked).toEqual([...new Set(asked)])
})

test('tapping another sheet while the first is loading opens only the second', async ({ page, merchant }) => {
  let answer = () => {}
  const isThere = new Promise<void>(resolve => (answer = resolve))
  await page.route(/assets\/org-selector.*js/, route => isThere.then(() => route.continue()))
  await signIn(page, personOf(merchant, 'Head office'))
  const choices = page.getByRole('button', { name: '徐汇店', exact: true })
  await choices.nth(0).click()
  await choices.nth(1).click()
  answer()
  await expect(page.getByRole('dialog')).toHaveCount(1)
})

test('without a network the old figures stay; an expired token is renewed, and an ended session opens the sign-in form', async ({
  page,
  context,
  merchant,
}) => {
  const adviser = personOf(merchant, 'Adviser')
  const controls = controlsAt(merchant.url)
  await signIn(page, adviser)
  await expect(figure(page, '现金').locator('strong')).toHaveText(/\d/)
  const before = await cash(page)

  await context.setOffline(true)
  await controls.sell({ ...personOf(merchant, 'Beautician'), amount: 5000 })
  await pullDown(page)
  // Sections that haven't loaded yet contain the same text as the toast.
  await expect(page.getByRole('status').getByText('当前网络异常')).toBeVisible()
  expect(await cash(page)).toBe(before)
  await expect(titles(page)).toContainText(['常用', '业绩', '待办', '动态', '事件', '审计'])
  await context.setOffline(false)
  await pullDown(page)
  await expect.poll(() => cash(page)).toBe(before + 50)

  // If the server doesn't respond when the app starts, the home page shows no old figures.
  await page.route(/\/user_kpi\//, route => route.abort())
  await page.reload()
  await expect(page.getByRole('button', { name: '重试' })).toBeVisible()
  await page.unroute(/\/user_kpi\//)
  await page.getByRole('button', { name: '重试' }).click()
  await expect.poll(() => cash(page)).toBe(before + 50)

  await controls.expireTokens(adviser)
  await controls.sell({ ...personOf(merchant, 'Beautician'), amount: 5000 })
  await pullDown(page)
  await expect.poll(() => cash(page)).toBe(before + 100)
  await controls.expireTokens({ ...adviser, tokens: 'both' })
  await pullDown(page)
  await expect(page.getByPlaceholder('请输入登录密码')).toBeVisible()
})

test('after a failed start the chat and all figures load once the network is back', async ({ page, merchant }) => {
  let isOff = true
  await page.route(/\/(metadata|system_config)\b/, route => (isOff ? route.abort() : route.continue()))
  await signIn(page, personOf(merchant, 'Adviser'))
  await expect(page.getByRole('button', { name: '加载失败，点击重试' }).first()).toBeVisible()
  isOff = false
  await expect(page.locator('.event-tiles b').first()).toHaveText(/\d/, { timeout: 10_000 })
  await expect(page.getByText('私域消息')).toBeHidden()
  await titles(page).first().scrollIntoViewIfNeeded()
  await pullDown(page)
  await expect(page.getByText('私域消息')).toBeVisible()
})

test('after a change of position or shop nothing of the previous one is shown', async ({ page, merchant }) => {
  const person = personOf(merchant, 'Two merchants')
  const { pushEvent } = controlsAt(merchant.url)
  await signIn(page, person)
  const head = page.locator('.profile-bar')
  const change = async (to: string) => {
    await head.getByRole('button', { name: person.name }).last().click()
    await page.getByRole('dialog', { name: '切换账号' }).getByRole('button', { name: to }).click()
  }

  await expect(head).toContainText('顾问 · 静安店')
  await change('资深美容师')
  await expect(head).toContainText('资深美容师 · 静安店')
  await expect(titles(page)).toContainText(['常用', '业绩', '待办', '动态', '事件'])
  await expect(page.getByText('审计', { exact: true })).toBeHidden()
  const userId = () => page.evaluate(() => JSON.parse(localStorage.QYR_CRM_metadata).val.user.id as number)
  const before = await userId()

  const refusal = { code: 'AUTHORITY_NO_LOGIN', message: '该门店已停用', content: null }
  await page.route('**/api/login', route => route.fulfill({ json: refusal }), { times: 1 })
  await change('浦东店')
  await expect(page.getByText(refusal.message)).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).click()
  await expect(head).toContainText('静安店')

  await change('浦东店')
  await expect(head).toContainText('浦东店')
  await expect(head).not.toContainText('美容师')
  await expect(titles(page)).toContainText(['常用', '业绩', '待办', '事件', '审计'])
  await expect(page.getByText('静安店')).toHaveCount(0)
  const listeners = (id: number) => pushEvent({ to: { userId: id }, event: {} })
  await expect.poll(async () => [await listeners(before), await listeners(await userId())]).toEqual([0, 1])
})

test('a new phone shows the names of types and classes without a reload, even if the first request for them fails', async ({
  page,
  merchant,
}) => {
  await page.route(/\/metadata\?/, route => route.abort(), { times: 1 })
  await page.goto(`/_/as/${personOf(merchant, 'Shop owner').mobile}?to=/#/pagesD/dashboard/todoMore/index?shopId=11`)
  await expect(
    page
      .locator('.todo-row')
      .first()
      .getByText(/未到店|生日|权益/),
  ).toBeVisible({ timeout: 10_000 })
  await expect(page.locator('.icon-tip-badge').first()).toBeVisible()
})
