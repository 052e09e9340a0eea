import type { Page } from '@playwright/test'
import { expect, personOf, signIn, test } from './support/app'

const at = (page: Page, path: string) => expect(page).toHaveURL(new RegExp(`#/pagesD/dashboard/${path}$`))
const button = (page: Page, name: string) => page.getByRole('button', { name }).last()
const notes = '系统升级说明书'
const note = '6.2.1'

test("the browser's buttons, the app's own and a reload all follow the order in which pages were opened", async ({ page, merchant }) => {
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

test('an address typed before the first page has loaded opens above it', async ({ page, merchant }) => {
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
  // The history is updated one frame after the page has appeared.
  await page.waitForFunction(() => (history.state?.page as { below: string[] } | undefined)?.below.length)
  await page.goBack()
  await at(page, 'index/index')
  await expect(page.getByRole('button', { name: '动态设置' })).toBeVisible()
})

test('going back before a reloaded page has loaded shows the one below it', async ({ page, merchant }) => {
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

test('going back or following a link while a page appears leaves app and browser on the same page', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  /** Goes back or follows a link when the page is added, and waits for the next change of the pages. */
  const turnAsNotesAppear = async (where: 'back' | 'link') => {
    await page.goto('/#/pagesD/dashboard/mine/index')
    await button(page, notes).waitFor()
    const hasTurned = page.evaluate(where => {
      const turn = () => (where === 'back' ? history.back() : (location.hash = '#/pagesD/common/copyright/index'))
      const pages = document.querySelector('.page')!.parentElement!
      let changes = 0
      return new Promise<void>(resolve => new MutationObserver(() => (changes++ ? resolve() : turn())).observe(pages, { childList: true }))
    }, where)
    await button(page, notes).click()
    await hasTurned
  }
  await turnAsNotesAppear('back')
  await at(page, 'mine/index')
  await page.goBack()
  await at(page, 'index/index')

  await turnAsNotesAppear('link')
  await expect(page).toHaveURL(/copyright/)
  await page.goBack()
  await at(page, 'mine/versionList')
  await page.goBack()
  await at(page, 'mine/index')
  await page.goBack()
  await at(page, 'index/index')
})

test('every page keeps its address if the user goes back while the history is being updated', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  // Loads the page's code.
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
  // After two quick taps, the second page opens before the app knows that the user has gone back, so the second page
  // closes.
  await page
    .getByRole('button', { name: '更多' })
    .first()
    .evaluate((more: HTMLElement) => {
      more.click()
      document.querySelector<HTMLElement>('[aria-label=我的]')!.click()
    })
  await at(page, 'workBench/index')
  await expect(page.getByRole('heading', { name: '工作台' })).toBeVisible()
  await page.goBack()
  await at(page, 'index/index')
  await expect(button(page, '动态设置')).toBeVisible()
})

test('a page that appears during a double tap ignores the second tap', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.goto('/#/pagesD/dashboard/mine/index')
  const { x, y, width, height } = (await button(page, notes).boundingBox())!
  const underFinger = page.evaluate(
    ([x, y]) =>
      new Promise<string>(resolve => {
        const answer = () => requestAnimationFrame(() => resolve(document.elementFromPoint(x!, y!)!.className))
        new MutationObserver(answer).observe(document.querySelector('.page')!.parentElement!, { childList: true })
      }),
    [x + width / 2, y + height / 2],
  )
  await button(page, notes).click()
  expect(await underFinger).toBe('tap-shield')
  await button(page, note).click()
  await at(page, 'mine/versionDetail')
})

test('going back closes an open sheet first, also on the last page', async ({ page, merchant }) => {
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

test('going back twice at once closes an open sheet and its page, and no more', async ({ page, merchant }) => {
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

/** Presses the browser's back button, and waits until the app has updated the history. */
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

test('every way back asks before unsaved input is lost', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.goto('/#/pagesD/dashboard/mine/index')
  await button(page, '标签').click()
  const label = page.getByLabel('标签1')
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
  // A tap on a phone number triggers `beforeunload` in browsers.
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

test('push notifications wait while the user types, and open above a page with unsaved input', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.goto('/#/pagesA/member/memberSchema?openAdd=yes')
  const name = page.getByRole('textbox', { name: '姓名' })
  await name.fill('林小满')
  const notify = (from: number) =>
    page.evaluate(from => {
      const data = { from, title: '顾客分配', extra: { ext: { type: 'CUSTOMER_DISTRIBUTION' } } }
      document.dispatchEvent(Object.assign(new Event('receivenotification'), { data }))
    }, from)
  await notify(0)
  await page.waitForTimeout(600)
  await expect(button(page, '稍后再看')).toBeHidden()
  await name.blur()
  await button(page, '稍后再看').click()
  await notify(1)
  await expect(name).toBeHidden()
  await page.evaluate(() => history.go(-2))
  await expect(name).toBeVisible()
  await expect(name).toHaveValue('林小满')
  await expect(page).toHaveURL(/memberSchema/)
})

test('every way back also leaves the edit mode of the workbench and the form for a new password', async ({ page, merchant }) => {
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

test('going back while a page is loading cancels it and stays in the app', async ({ page, merchant }) => {
  await page.route(/assets\/member-schema.*js/, () => {})
  await signIn(page, personOf(merchant, 'Adviser'))
  await page.getByText('顾客', { exact: true }).first().click()
  await expect(page.getByText('正在加载中')).toBeVisible()
  await page.evaluate(() => history.back())
  await expect(page.getByText('正在加载中')).toBeHidden()
  await at(page, 'index/index')
})

test('a page that loads slowly opens once, or not at all if the user goes back', async ({ page, merchant }) => {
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

test('going back while a tab is loading closes its page', async ({ page, merchant }) => {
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

test('a page that a newer build has removed asks for a reload', async ({ page, merchant }) => {
  await signIn(page, personOf(merchant, 'Head office'))
  await page.goto('/#/pagesD/dashboard/mine/index')
  await page.route(/assets\/version-list.*js/, route => route.fulfill({ status: 404 }))
  await button(page, notes).click()
  await expect(page.getByText('请刷新后继续使用')).toBeVisible()
  await page.unrouteAll()
  await button(page, '立即刷新').click()
  await button(page, notes).click()
  await at(page, 'mine/versionList')
})

test('after another user has signed in on a second tab, the first one acts for that user', async ({ page, context, merchant }) => {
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

test('a phone turned to landscape and back shows the app across its whole screen', async ({ page, merchant }) => {
  await page.setViewportSize({ width: 412, height: 740 })
  await signIn(page, personOf(merchant, 'Head office'))
  const column = () =>
    page.locator('#app').evaluate(box => {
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
