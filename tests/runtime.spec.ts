import type { Page } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'

const at = (page: Page, path: string) => expect(page).toHaveURL(new RegExp(`#/pagesD/dashboard/${path}$`))
const button = (page: Page, name: string) => page.getByRole('button', { name }).last()
const notes = '系统升级说明书'
const note = '6.2.1'

test("the browser's buttons, the app's own and a reload all keep to the pages one came by", async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  const section = page.getByRole('button', { name: '动态设置' })
  const place = () => section.boundingBox().then(box => box?.y)
  await page.waitForLoadState('networkidle')
  const before = await place()
  await page.mouse.move(180, 600)
  await page.mouse.wheel(0, 200)
  await expect.poll(place).toBe(before! - 200)

  await page.goto('/#/pagesD/dashboard/mine/index')
  await button(page, notes).click()
  await button(page, note).click()
  await at(page, 'mine/versionDetail')
  await page.goBack()
  await at(page, 'mine/versionList')
  await page.goForward()
  await expect(page.getByText('修复了优惠券列表')).toBeVisible()
  await page.evaluate(() => (history.back(), setTimeout(() => history.back(), 20)))
  await at(page, 'mine/index')
  await button(page, '返回').click()
  await at(page, 'index/index')
  expect(await place()).toBe(before! - 200)

  await page.goto('/#/pagesD/dashboard/mine/index')
  await button(page, notes).click()
  await button(page, note).click()
  await at(page, 'mine/versionDetail')
  await page.reload()
  await expect(page.getByText('修复了优惠券列表')).toBeVisible()
  await button(page, '返回').click()
  await expect(button(page, note)).toBeVisible()
  await page.goBack()
  await expect(button(page, notes)).toBeVisible()
})

test('an address typed before the first page is there opens above it', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.addInitScript(() => {
    history.replaceState(null, '')
    const timer = setInterval(() => {
      if (!history.state?.page) return
      clearInterval(timer)
      location.hash = '#/pagesD/dashboard/mine/index'
    }, 1)
  })
  await page.reload()
  await expect(button(page, notes)).toBeVisible()
  // nobody is as fast as a journey: the browser notes the page a frame after it has appeared
  await page.waitForFunction(() => (history.state?.page as { below: string[] } | undefined)?.below.length)
  await page.goBack()
  await at(page, 'index/index')
  await expect(page.getByRole('button', { name: '动态设置' })).toBeVisible()
})

test('who goes back before a reloaded page is there sees the one below it', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.goto('/#/pagesD/dashboard/mine/index')
  await button(page, notes).click()
  await at(page, 'mine/versionList')
  let answer = () => {}
  await page.route(/assets\/version-list.*js/, async route => {
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  const isAsked = page.waitForRequest(/assets\/version-list.*js/)
  await page.reload({ waitUntil: 'commit' })
  await isAsked
  await page.evaluate(() => history.back())
  await at(page, 'mine/index')
  answer()
  await expect(button(page, notes)).toBeVisible()
  await page.goBack()
  await at(page, 'index/index')
  await expect(button(page, '动态设置')).toBeVisible()
})

test('who turns elsewhere in the moment in which a page appears stands where the browser does', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  /** Ends when the pages have changed a second time. */
  const asNotesAppear = async (where: 'back' | 'link') => {
    await page.goto('/#/pagesD/dashboard/mine/index')
    await button(page, notes).waitFor()
    const hasTurned = page.evaluate(where => {
      const turn = () => (where === 'back' ? history.back() : (location.hash = '#/pagesD/common/copyright/index'))
      const pages = document.querySelector('.page')!.parentElement!
      let changes = 0
      return new Promise<void>(resolve =>
        new MutationObserver(() => (changes++ ? resolve() : turn())).observe(pages, { childList: true }),
      )
    }, where)
    await button(page, notes).click()
    await hasTurned
  }
  await asNotesAppear('back')
  await at(page, 'mine/index')
  await page.goBack()
  await at(page, 'index/index')

  await asNotesAppear('link')
  await expect(page).toHaveURL(/copyright/)
  await page.goBack()
  await at(page, 'mine/versionList')
  await page.goBack()
  await at(page, 'mine/index')
  await page.goBack()
  await at(page, 'index/index')
})

test('a press on back in the moment in which a page is noted costs no page its address', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  // so that its code is there
  await button(page, '我的').click()
  await at(page, 'mine/index')
  await button(page, '返回').click()
  await at(page, 'index/index')
  await page.evaluate(() => {
    const push = history.pushState
    history.pushState = function (...entry) {
      if (String(entry[2]).includes('mine')) {
        history.pushState = push
        history.back()
      }
      push.apply(this, entry)
    }
  })
  // Two taps in a hurry: the second one's page opens before the app hears of the press, which is then for that one.
  await page.getByRole('button', { name: '更多' }).first().evaluate((more: HTMLElement) => {
    more.click()
    document.querySelector<HTMLElement>('[aria-label=我的]')!.click()
  })
  await at(page, 'workBench/index')
  await expect(page.getByRole('heading', { name: '工作台' })).toBeVisible()
  await page.goBack()
  await at(page, 'index/index')
  await expect(button(page, '动态设置')).toBeVisible()
})

test('going back first closes what lies open, even where it would leave the app', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  const settings = page.getByRole('dialog', { name: '组件设置' })
  for (let time = 0; time < 2; time++) {
    await button(page, '业绩设置').click()
    await expect(settings).toBeVisible()
    await page.evaluate(() => history.back())
    await expect(settings).toBeHidden()
    await at(page, 'index/index')
  }
  await page.evaluate(() => history.back())
  await expect(page).not.toHaveURL(/dashboard/)
})

test('two steps back in one moment close what lies open and its page, and no more', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  await button(page, '档案号 / 手机号 / 姓名').click()
  const search = page.getByRole('dialog', { name: '查找顾客' })
  await expect(search).toBeVisible()
  await page.evaluate(() => (history.back(), history.back()))
  await at(page, 'index/index')
  await expect(search).toBeHidden()
  await expect(button(page, '动态设置')).toBeVisible()
})

/** The browser's own button. Whoever is as fast as a journey waits until the app has climbed up again where it has to. */
const pressBack = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<void>(resolve => {
        window.addEventListener('popstate', () => setTimeout(resolve, 100), { once: true })
        history.back()
      }),
  )

const waysBack: Record<string, (page: Page) => Promise<void>> = {
  browser: pressBack,
  'phone key': page => page.evaluate(() => window.triggerDeviceBack!()),
  header: page => button(page, '返回').click(),
  Escape: page => page.keyboard.press('Escape'),
}
const question = '你修改的内容还未保存，确认离开吗？'

test('whichever way she goes back, what she has typed is there until she lets it go', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.goto('/#/pagesD/dashboard/mine/index')
  await button(page, '标签').click()
  const label = page.getByLabel('标签1')
  // what no other journey saves: who has changed nothing isn't asked
  await label.fill('爱笑')
  for (const goBack of [...Object.values(waysBack), waysBack.browser!]) {
    await goBack(page)
    await expect(page.getByText(question)).toBeVisible()
    await waysBack.browser!(page)
    await waysBack['phone key']!(page)
    await button(page, '取消').click()
    await expect(page.getByText(question)).toBeHidden()
    await expect(label).toHaveValue('爱笑')
  }
  const isAsked = page.waitForEvent('dialog').then(question => question.dismiss())
  await page.evaluate(() => location.reload())
  await isAsked
  await expect(label).toHaveValue('爱笑')
  // a number to call, which the browser takes for a way out, but nobody is to be asked about
  let isAskedAgain = false
  page.on('dialog', question => ((isAskedAgain = true), question.dismiss()))
  await page.evaluate(() => Object.assign(document.body.appendChild(document.createElement('a')), { href: 'tel:13900000001' }).click())
  await waysBack['phone key']!(page)
  await button(page, '离开').click()
  await expect(label).toBeHidden()
  await at(page, 'mine/index')
  await page.goBack()
  await at(page, 'index/index')
  await page.goForward()
  await expect(button(page, '标签')).toBeVisible()
  expect(isAskedAgain).toBe(false)
})

test('a message about the page on which she is typing opens above it, and two steps back stop there', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.goto('/#/pagesA/member/memberSchema?openAdd=yes')
  const name = page.getByRole('textbox', { name: '姓名' })
  await name.fill('林小满')
  await page.evaluate(() => {
    const data = { from: 1, extra: { ext: { type: 'CUSTOMER_DISTRIBUTION' } } }
    document.dispatchEvent(Object.assign(new Event('receivenotification'), { data }))
  })
  await expect(name).toBeHidden()
  await page.evaluate(() => history.go(-2))
  await expect(name).toBeVisible()
  await expect(name).toHaveValue('林小满')
  await expect(page).toHaveURL(/memberSchema/)
})

test('a choice on the workbench and a forgotten password are left by the same ways', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  const manage = page.getByRole('button', { name: '管理', exact: true })
  for (const [way, goBack] of Object.entries(waysBack).slice(0, 3)) {
    await page.getByRole('button', { name: '更多' }).first().click()
    await manage.click()
    await goBack(page)
    await expect(manage, way).toBeVisible()
    await manage.click()
    await page.locator('.home-application .function-tile').first().click()
    await goBack(page)
    await button(page, '取消').click()
    await goBack(page)
    await button(page, '离开').click()
    await at(page, 'index/index')
  }

  await page.goto('/#/pagesD/common/login/index')
  for (const [way, goBack] of Object.entries(waysBack).slice(0, 3)) {
    await button(page, '更多').click()
    await button(page, '忘记密码').click()
    await page.getByLabel('验证码', { exact: true }).fill('1234')
    await goBack(page)
    await expect(page.getByPlaceholder('请输入登录密码').first(), way).toBeVisible()
    await expect(page, way).toHaveURL(/login/)
  }
})

test('back from a page that is on its way leads home, not out of the app', async ({ page, merchant }) => {
  await page.route(/assets\/member-schema.*js/, () => {})
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  await expect(page.getByText('正在加载中')).toBeVisible()
  await page.evaluate(() => history.back())
  await expect(page.getByText('正在加载中')).toBeHidden()
  await at(page, 'index/index')
})

test('a page whose code is long in coming opens once, or not at all for who goes back', async ({ page, merchant }) => {
  let answer = () => {}
  await page.route(/assets\/version-list.*js/, async route => {
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  await page.route(/assets\/version-detail.*js/, () => {})
  await signIn(page, personOf(merchant, 'Head office'))
  await page.goto('/#/pagesD/dashboard/mine/index')
  await button(page, notes).click()
  await expect(page.getByText('正在加载中')).toBeVisible()
  await button(page, notes).click()
  answer()
  await at(page, 'mine/versionList')
  await page.goBack()
  await at(page, 'mine/index')

  await button(page, notes).click()
  for (const goBack of [waysBack.browser!, waysBack.header!]) {
    await button(page, note).click()
    await expect(page.getByText('正在加载中')).toBeVisible()
    await goBack(page)
    await expect(page.getByText('正在加载中')).toBeHidden()
    await at(page, 'mine/versionList')
  }
  await button(page, '返回').click()
  await at(page, 'mine/index')
})

test('who goes back while a tab is long in coming has left its page, and the one below is whole', async ({ page, merchant }) => {
  let answer = () => {}
  await page.route(/assets\/member-assign.*js/, async route => {
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  await page.getByRole('tab', { name: '分配' }).click()
  await expect(page.getByText('正在加载中')).toBeVisible()
  await page.goBack()
  await at(page, 'index/index')
  answer()
  await expect(page.getByText('正在加载中')).toBeHidden()
  await page.getByText('顾客', { exact: true }).first().click()
  await expect(page).toHaveURL(/memberSchema/)
  await page.goBack()
  await at(page, 'index/index')
  await expect(button(page, '动态设置')).toBeVisible()
})

test('a page that a newer build has taken away asks for a reload', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.goto('/#/pagesD/dashboard/mine/index')
  await page.route(/assets\/version-list.*js/, route => route.fulfill({ status: 404 }))
  await button(page, notes).click()
  await expect(page.getByText('应用已更新')).toBeVisible()
  await page.unrouteAll()
  await button(page, '重新载入').click()
  await button(page, notes).click()
  await at(page, 'mine/versionList')
})

test('who signs in on one tab is not spoken for by the other', async ({ page, context, merchant }) => {
  const [before, after] = ['Beautician', 'Shop owner'].map(title => personOf(merchant, title))
  await signIn(page, before!)
  await page.goto('/#/pagesD/dashboard/mine/index')
  await expect(page.getByText(before!.mobile)).toBeVisible()
  await signIn(await context.newPage(), after!)

  const asked: string[] = []
  page.on('request', request => request.url().includes('version_history') && asked.push(request.url()))
  await button(page, notes).click()
  await expect(button(page, note)).toBeVisible()
  await button(page, '返回').click()
  await expect(page.getByText(after!.mobile)).toBeVisible()
  expect(asked).toHaveLength(1)
})

test('a phone that is turned there and back shows the app across its whole screen', async ({ page, merchant }) => {
  await page.setViewportSize({ width: 412, height: 740 })
  await signIn(page, personOf(merchant, 'Head office'))
  const column = () => page.locator('#app').evaluate(box => {
    const { left, width } = box.getBoundingClientRect()
    return { left: Math.round(left), width: Math.round(width), window: innerWidth, fixed: document.documentElement.className }
  })
  await page.setViewportSize({ width: 412, height: 400 })
  expect(await column()).toEqual({ left: 0, width: 412, window: 412, fixed: '' })
  await page.setViewportSize({ width: 740, height: 412 })
  await expect.poll(column).toEqual({ left: 183, width: 375, window: 740, fixed: 'fixedSize' })
  await page.setViewportSize({ width: 412, height: 740 })
  await expect.poll(column).toEqual({ left: 0, width: 375, window: 375, fixed: 'fixedSize' })
})
