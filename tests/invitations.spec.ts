import { controlsAt } from '../merchant/controls/remote'
import { expect, openCustomer, personOf, signIn, test } from './support/app'
import { closePoster, readPoster } from './support/poster'

const invitations = '/#/pagesA/invitation/index'
const promotion = '/#/pagesG/profit/index'

test('gifts are given once although the response is lost; a friend claims one and comes, and the earnings show it', async ({
  page,
  merchant,
}) => {
  const controls = controlsAt(merchant.url)
  await signIn(page, personOf(merchant, 'Beautician'))
  await page.goto(`${invitations}?selectTab=1`)
  const stock = page.locator('.gift-card', { hasText: '新客体验礼包' }).locator('.stock b')
  const before = Number(await stock.innerText())

  await page.getByRole('button', { name: '分配礼品' }).click()
  const picker = page.getByRole('dialog', { name: '选择顾客' })
  for (const place of [0, 1]) await picker.getByRole('checkbox').nth(place).click()
  await picker.locator('.refresh-list').evaluate(list => list.scrollTo(0, 600))
  await picker.getByRole('checkbox', { name: '江映雪' }).click()
  await picker.getByRole('button', { name: '下一步' }).click()

  const layer = page.getByRole('dialog', { name: '分配礼品' })
  const give = layer.getByRole('button', { name: '分配礼品', exact: true })
  // The button looks disabled, but says what is missing.
  await give.click({ force: true })
  await expect(page.getByText('亲，你还没有选择分配的礼品！')).toBeVisible()
  await layer.getByRole('checkbox', { name: '新客体验礼包' }).click()
  await expect(layer.getByText('为选中的3位顾客每人分配1个礼品')).toBeVisible()
  await page.route(/user_present\?requestId/, route => route.fulfill({ json: { code: 'STOCK_LACK', message: '礼品余量已变化' } }), {
    times: 1,
  })
  await give.click()
  await expect(page.getByText('礼品余量已变化')).toBeVisible()
  await expect(layer.getByText('每人分配0个礼品')).toBeVisible()
  await layer.getByRole('checkbox', { name: '新客体验礼包' }).click()
  await page.route(
    /user_present\?requestId/,
    async route => {
      await route.fetch()
      await route.abort()
    },
    { times: 2 },
  )
  await give.click()
  await expect(page.getByText('礼品分配成功')).toBeVisible()
  await page.goBack()
  await expect(layer).toBeHidden()
  await expect(stock).toHaveText(String(before - 3))

  const friend = await controls.claimGift({ from: '13900000013', name: '叶小满' })
  await page.getByRole('tab', { name: '邀客' }).click()
  await page.getByRole('button', { name: '邀客总数' }).click()
  const row = page.locator('.friend-row', { hasText: '叶小满' }).filter({ visible: true })
  await expect(row).toContainText('江映雪邀请')
  await expect(row).toContainText('未到店')
  await controls.useGift({ friend })
  await page.getByRole('tab', { name: '未转化' }).click()
  await expect(row).toContainText('未转化')

  await page.goto(`${promotion}?tabName=profitBill`)
  const earned = page.locator('.earning-row').first()
  await expect(earned).toContainText('叶小满')
  await expect(earned).toContainText('+¥20')
})

test('posters are sharp, and each has the code and picture of what it promotes', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  const list = page.waitForResponse(/mp_mall_item/)
  await page.goto(promotion)
  const items: { id: number; name: string; userProfit: number }[] = (await (await list).json()).content

  const codes: (string | undefined)[] = []
  async function check(button: string | RegExp, place = 0) {
    await page
      .getByRole('button', { name: button, exact: typeof button === 'string' })
      .nth(place)
      .click()
    const poster = await readPoster(page)
    expect(poster.width).toBeGreaterThanOrEqual(3 * page.viewportSize()!.width)
    codes.push(poster.code)
    await closePoster(page)
    return poster
  }
  await check('推广')
  await check('推广直播间')
  for (const { id, name } of items.slice(0, 2)) {
    // The picture is already on the page, fetched without permission to read it.
    const { code, colourAt } = await check(`推广${name}`)
    expect(code).toContain(`-${id}`)
    expect(colourAt(0.5, 0.6)).not.toEqual([247, 248, 250])
  }

  await page.goto(`${invitations}?selectTab=1`)
  await page.getByRole('button', { name: '邀客资格礼品' }).click()
  for (const gift of ['焕颜邀请礼', '美肤体验官']) {
    await page.locator('.gift-card', { hasText: gift }).getByRole('button', { name: '分配礼品' }).click()
    await page.getByText('发送专属海报').click()
    codes.push((await readPoster(page)).code)
    await closePoster(page)
  }
  expect(new Set(codes).size).toBe(6)

  const customer = await controlsAt(merchant.url).scanPoster({ code: codes.at(-1)!, name: '白露' })
  expect(customer).toMatch(/^198/)
})

test('a poster without its code or picture isn’t shown, and the next try works', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  const controls = controlsAt(merchant.url)
  await controls.refuseNext({ path: 'mp_mall_item', message: '商品加载失败' })
  await page.goto(promotion)
  await expect(page.getByText('商品加载失败')).toBeVisible()
  await expect(page.getByRole('button', { name: '推广', exact: true }).first()).toBeVisible()
  await page.getByRole('button', { name: '重试' }).click()
  const promote = page.getByRole('button', { name: /^推广./ }).nth(1)
  await controls.refuseNext({ path: 'qr_code', message: '商城未开通' })
  await promote.click()
  await expect(page.getByText('商城未开通')).toBeVisible()
  await page.route(/\/upload\//, route => route.abort(), { times: 1 })
  await promote.click()
  await expect(page.getByText('网络超时，请稍后再试')).toBeVisible()
  await promote.click()
  expect((await readPoster(page)).code).toBeTruthy()
})

test('a notification and the mark on a customer’s page open the inviter; going back leaves the right page', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await openCustomer(page, '13900000011')
  await page.getByRole('button', { name: '邀客', exact: true }).click()
  const detail = page.getByRole('dialog', { name: '邀客详情' })
  await expect(detail).toContainText('顾清扬')
  await expect(detail.locator('.friend-row').first()).toBeVisible()
  await page.goBack()
  await expect(detail).toBeHidden()
  await expect(page.getByRole('button', { name: '邀客', exact: true })).toBeVisible()

  await page.goto('/#/pagesD/dashboard/pushMore/index')
  await page.getByText('的好友领取了礼品').first().click()
  await expect(detail.locator('.friend-list')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('的好友领取了礼品').first()).toBeVisible()
})
