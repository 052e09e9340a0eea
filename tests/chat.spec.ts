import type { Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, openCustomer, personOf, signIn, test } from './support/app'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page) => page.getByRole('textbox', { name: '输入消息' })
const bubble = (page: Page, text: string) => page.locator('.message-row', { hasText: text })

/** Opens the chat with 顾清扬 from home. */
async function openChat(page: Page) {
  await openCustomer(page, '13900000011')
  await button(page, '聊天').click()
  await page.getByRole('dialog').getByText('私域消息').click()
  await page.getByText('徐汇店小美').click()
  await expect(page.locator('.message-row').last()).toBeInViewport()
}

async function send(page: Page, text: string) {
  await field(page).fill(text)
  await field(page).press('Enter')
  await expect(field(page)).toHaveValue('')
}

async function hold(page: Page, text: string) {
  await bubble(page, text).locator('.bubble').hover()
  await page.mouse.down()
  await expect(button(page, '撤回')).toBeVisible()
  await page.mouse.up()
}

test('a beautician replies while messages arrive; a failed one is sent again, another is recalled', async ({ page, merchant }) => {
  const { mobile } = personOf(merchant, 'Beautician')
  const { receiveTexts: write, failMessages } = controlsAt(merchant.url)
  const hear = (...texts: string[]) => write({ mobile, from: '清扬婉兮', texts, isTwice: true, isReversed: true })
  await signIn(page, { mobile })
  await openChat(page)

  await field(page).pressSequentially('可以')
  await hear('在忙吗', '我明天想来')
  await expect(bubble(page, '我明天想来')).toBeInViewport()
  await field(page).press('End')
  await field(page).pressSequentially('接着用的')
  await field(page).press('Enter')
  await failMessages({ mobile })
  await send(page, '明天几点到？')

  const failed = bubble(page, '明天几点到？')
  await failed.getByRole('button', { name: '重新发送' }).click()
  await button(page, '确定').click()
  await expect(failed.getByRole('button', { name: '重新发送' })).toHaveCount(0)
  await send(page, '写错字了')
  await expect(bubble(page, '写错字了').getByRole('status')).toHaveCount(0)
  await hold(page, '写错字了')
  await button(page, '撤回').click()
  await button(page, '确定').click()
  await expect(bubble(page, '写错字了')).toContainText('已撤回')

  for (const text of ['在忙吗', '我明天想来', '可以接着用的', '明天几点到？', '写错字了']) await expect(bubble(page, text)).toHaveCount(1)
  const texts = await page.locator('.bubble').allInnerTexts()
  expect(texts.indexOf('在忙吗')).toBe(texts.indexOf('我明天想来') - 1)
})

test('after a connection loss no message is lost or duplicated', async ({ page, merchant }) => {
  const { mobile } = personOf(merchant, 'Adviser')
  const { receiveTexts: write, goAway, loseNext } = controlsAt(merchant.url)
  await signIn(page, { mobile })
  await openChat(page)

  await loseNext({ path: '/chat?requestId' })
  await send(page, '周六见')
  await expect(bubble(page, '周六见').getByRole('status')).toHaveCount(0)

  await goAway({ ms: 5000 })
  const missed = Array.from({ length: 23 }, (_, index) => `第${index + 1}件事`)
  await write({ mobile, from: '清扬婉兮', texts: missed })
  await send(page, '信号不好')
  await expect(bubble(page, '第23件事')).toBeInViewport()
  await expect(bubble(page, '信号不好').getByRole('status')).toHaveCount(0)

  await page.locator('.message-list .scroller').hover()
  for (const text of [...missed].reverse().concat('周六见')) {
    await bubble(page, text).first().scrollIntoViewIfNeeded()
    await expect(bubble(page, text)).toHaveCount(1)
  }
})

test('a message that may have been delivered isn’t sent twice', async ({ page, merchant }) => {
  // Socket events are blocked, because they would show that the message has arrived.
  await page.routeWebSocket(/./, () => undefined)
  await signIn(page, personOf(merchant, 'Adviser'))
  await openChat(page)
  await page.route(
    url => url.pathname.endsWith('/chat'),
    async route => {
      await route.fetch()
      await route.abort()
    },
    // The app sends the message five times before it gives up.
    { times: 5 },
  )
  await send(page, '只说一次')
  const again = bubble(page, '只说一次').getByRole('button', { name: '重新发送' })
  await again.click()
  await button(page, '确定').click()
  await expect(again).toHaveCount(0)
  await page.reload()
  await expect(bubble(page, '只说一次')).toHaveCount(1)
})

test('unsent messages are kept after a restart until the user signs out', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openChat(page)
  await page.route(
    url => url.pathname.endsWith('/chat'),
    route => route.abort(),
    { times: 5 },
  )
  await send(page, '发不出去')
  await expect(bubble(page, '发不出去').getByRole('button', { name: '重新发送' })).toBeVisible()
  await field(page).fill('写到一半')

  await page.reload()
  await expect(field(page)).toHaveValue('写到一半')
  await bubble(page, '发不出去').getByRole('button', { name: '重新发送' }).click()
  await button(page, '确定').click()
  await expect(bubble(page, '发不出去').getByRole('button', { name: '重新发送' })).toHaveCount(0)

  await page.evaluate(() => (location.hash = '#/pagesD/dashboard/mine/index'))
  await button(page, '退出登录').click()
  await button(page, '确定').click()
  await expect(page.getByPlaceholder('请输入登录密码')).toBeVisible()
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('写到一半')
})

test('a template is edited before sending and sent once, even on a double tap', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openChat(page)
  // The sheet can still be tapped during its closing animation.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await button(page, '话术库').click()
  await page.getByRole('tab', { name: '活动' }).click()
  await page.locator('article', { hasText: '老带新' }).getByRole('button', { name: '编辑' }).click()
  await page.getByRole('textbox', { name: '话术' }).fill('带一位好友来吧')
  await button(page, '发送话术').dblclick()
  await expect(bubble(page, '带一位好友来吧').getByRole('status')).toHaveCount(0)
  await expect(bubble(page, '带一位好友来吧')).toHaveCount(1)

  await button(page, '话术库').click()
  await expect(page.getByRole('tab', { name: '全部分组' })).toHaveAttribute('aria-selected', 'true')
})

test('new messages don’t change the scroll position while the user reads older ones', async ({ page, merchant }) => {
  const { mobile } = personOf(merchant, 'Beautician')
  const { receiveTexts: write } = controlsAt(merchant.url)
  await signIn(page, { mobile })
  await openChat(page)

  await write({ mobile, from: '清扬婉兮', texts: Array.from({ length: 20 }, (_, index) => `想问的事 ${index + 1}。`) })
  await expect(bubble(page, '想问的事 20。')).toBeInViewport()
  const read = bubble(page, '想问的事 3。')
  await read.scrollIntoViewIfNeeded()
  // Waits until the message no longer moves.
  await read.click({ trial: true })
  const { y } = (await read.boundingBox())!
  for (const texts of [['等等'], ['先别约', '我再看看日程，这周可能要出差，回来的时间还没有定下来，定了马上告诉你'], ['好吗']]) {
    await write({ mobile, from: '清扬婉兮', texts })
  }
  await button(page, '4条新消息').click({ trial: true })
  expect(Math.abs((await read.boundingBox())!.y - y)).toBeLessThan(2)
  await button(page, '4条新消息').click()
  await expect(bubble(page, '好吗')).toBeInViewport()
})

test('a to-do created in the chat is due tomorrow and appears on the customer’s page', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Beautician'))
  await openChat(page)
  await button(page, '新建待办').click()
  const form = page.getByRole('dialog', { name: '新增事项' })
  const day = form.getByRole('button', { name: '日期' })
  await expect(day).toContainText('明天')
  // A second tap clears the selected day, so nothing has changed.
  await day.click()
  const calendar = page.getByRole('dialog', { name: '选择日期' })
  await calendar.locator('[aria-pressed=true]').click()
  await calendar.getByRole('button', { name: '确认' }).click()
  await expect(day).toContainText('明天')
  await form.getByRole('radio', { name: '短信' }).click()
  await form.getByRole('textbox').fill('问问她用得怎么样')
  await form.getByRole('button', { name: '保存' }).click()
  await expect(form).toHaveCount(0)
  await button(page, '查看顾客').last().click()
  await expect(page.getByRole('button', { name: '问问她用得怎么样' })).toBeVisible()
})

test('moments that load late appear and can be liked and commented on', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openChat(page)
  await page.route(
    url => url.pathname.endsWith('/wechat_sns'),
    async route => {
      const response = await route.fetch()
      const reply = await response.json()
      await route.fulfill({
        response,
        json: { ...reply, content: { ...reply.content, wechatSnsList: [], maxId: '', syncCode: 'WECHAT_SNS_SYNC_ING' } },
      })
    },
    { times: 1 },
  )
  await button(page, '朋友圈').click()
  await expect(page.getByText('该顾客暂未发布朋友圈')).toBeVisible()
  await page.getByRole('button', { name: '三天两夜' }).first().click()

  await button(page, '赞').click()
  await expect(page.locator('.likes')).toContainText('(许知夏)')
  const comments = page.locator('.moment-comments')
  // The server saves the first comment, but its responses are lost.
  await page.route('**/commentSns*', route => route.fetch().then(() => route.abort()), { times: 2 })
  for (const text of ['第一条', '第二条', '第三条']) {
    await button(page, '评论').click()
    await page.getByRole('textbox', { name: '发表评论' }).fill(text)
    await button(page, '发送').click()
    await expect(comments.getByText(text)).toBeInViewport()
  }
  await comments.getByText('第二条').click()
  await page.getByRole('dialog').getByText('删除').click()
  await button(page, '确定').click()
  await expect(comments.getByText('第二条')).toHaveCount(0)
  await expect(comments).toContainText(/第一条[^]*第三条/)
})

test('a coupon and a booking made in the chat notify the customer once each', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await openChat(page)
  await field(page).fill('还没写完')
  await button(page, '私发优惠券').click()
  await page.getByText('老客回馈券').click()
  await button(page, '确定赠送').dblclick()
  await expect(bubble(page, '老客回馈券')).toBeInViewport()

  // If the connection is slow, going back cancels the opening of the booking form, and the chat stays open.
  const { slowDown } = controlsAt(merchant.url)
  await slowDown({ ms: 1500 })
  await button(page, '新建预约').click()
  await expect(page.getByText('正在加载中')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('正在加载中')).toBeHidden()
  await slowDown({ ms: 0 })
  await button(page, '新建预约').click()
  await page.getByRole('checkbox').filter({ hasNotText: '...等' }).first().click()
  await page.locator('.info-row', { hasText: '预约员工' }).click()
  const staff = page.getByRole('dialog', { name: '选择员工' })
  await staff.locator('.list-row', { hasText: '空闲' }).first().click()
  await staff.getByText('确认').click()
  await button(page, '确认预约').click()
  await expect(bubble(page, '已为您预约')).toBeInViewport()
  for (const text of ['老客回馈券', '已为您预约']) await expect(bubble(page, text)).toHaveCount(1)
  await expect(field(page)).toHaveValue('还没写完')
})
