/*
 * Taps its way through home, the workbench, the notifications and the WeCom pages in different
 * roles, and checks that everything opens with content and without errors. The buttons are
 * collected from the page instead of being listed, so new entries are covered without a change
 * here. openEach taps one button of each look, waits for its content, and returns with goBackTo.
 * Meanwhile watchFaults gathers errors in the background under the label set before each tap, and
 * the tests expect its list to be empty at the end.
 */
import type { Locator, Page } from '@playwright/test'
import { controlsAt } from '../merchant/controls/remote'
import { expect, personOf, signIn, test } from './support/app'

/** Collects errors in the console and requests that the server refuses, each with the button that was tapped last. */
function watchFaults(page: Page) {
  const faults: string[] = []
  let tapped = 'start'
  page.on('console', message => message.type() === 'error' && faults.push(`${tapped}: ${message.text()}`))
  page.on('response', async response => {
    // The label is kept before the body is awaited. By the time it has been read, the next button
    // may have been tapped and would get the blame.
    const button = tapped
    if (!response.url().includes('/api/')) return
    // An answer that isn't JSON has no code to judge and counts as a success.
    const { code, message } = await response.json().catch(() => ({ code: 'SUCCESS' }))
    if (code !== 'SUCCESS') faults.push(`${button}: ${response.url()} ${code} ${message}`)
  })
  // The list is the same array that the listeners go on filling, so it has to be looked at last.
  // The label changes only through the function, as a copy of the variable would not reach the
  // listeners.
  return { faults, setTapped: (label: string) => (tapped = label) }
}

/** The open page and the number of sheets above it. */
const placeOf = async (page: Page) => `${new URL(page.url()).hash} ${await page.locator('[role=dialog]:visible').count()}`

/**
 * Places are compared after each tap and each step back, so shorter pauses than the default ones
 * save time over many buttons.
 */
const quickly = { intervals: [20, 50, 100] }

/** Goes back to a place. Some pages open with a sheet above them, so that one step isn't enough. */
async function goBackTo(page: Page, place: string) {
  // The place is compared before each step, so a page without a sheet takes one step and a page
  // with a sheet takes two. More than three are not tried.
  for (let step = 0; step < 3 && (await placeOf(page)) !== place; step++) {
    await page.goBack()
    // Arriving somewhere else is no failure yet, since another step may follow. The error is
    // dropped here, and the check after the loop decides.
    await expect
      .poll(() => placeOf(page), { ...quickly, timeout: 500 })
      .toBe(place)
      .catch(() => undefined)
  }
  expect(await placeOf(page)).toBe(place)
}

/** Returns a text for each button. Those with the same text do the same: rows of a list, or notifications of the same kind. */
const looksOf = (buttons: Locator) =>
  buttons.evaluateAll(all =>
    all.map(button => {
      const textOf = (selector: string) => button.querySelector(selector)?.textContent
      // Only the first text in the heading counts. A number in an element after it would change as
      // notifications are read, and make a known button look new.
      const section = button.closest('section')?.querySelector('h2')?.firstChild?.textContent
      // A tile is known by its label alone, so the same function on home and in the workbench is
      // opened once. Other buttons are told apart by the kind of message or the section, together
      // with their class and label.
      return textOf('.function-label') ?? `${textOf('.message-line small') ?? section} ${button.className} ${button.ariaLabel}`
    }),
  )

/** Taps one of these buttons of each look, and checks that a page or a sheet opens and shows its content. */
async function openEach(page: Page, buttons: Locator, { done, setTapped }: { done: Set<string>; setTapped: (label: string) => void }) {
  const place = await placeOf(page)
  for (;;) {
    // The buttons are read anew in each round, because opening one can change the list, and an
    // index from an earlier round could then hit another button.
    const looks = await looksOf(buttons)
    const next = looks.findIndex(look => !done.has(look))
    if (next < 0) return
    const label = looks[next]!
    // Each round adds a new look to the set, so the loop ends when no button has one that is
    // missing from it. Callers pass the same set for several pages, so looks that are done stay
    // done.
    done.add(label)
    setTapped(label)
    await buttons.nth(next).tap()
    // The hash or the number of sheets has to change, so a button that does nothing fails here
    // with its label in the message.
    await expect.poll(() => placeOf(page), { ...quickly, message: `${label} opens something` }).not.toBe(place)
    // The last match in the document is taken for the topmost layer, because the page below stays
    // in the document with its own header.
    const opened = page.locator('[role=dialog]:visible, .a-header:visible').last()
    // Two characters in a row that aren't spaces rule out a header that is still empty or shows
    // just a single symbol.
    await expect(opened, label).toContainText(/\S{2}/)
    await expect(opened.locator('[aria-busy=true], .loading-overlay, [role=alert]'), label).toHaveCount(0)
    await goBackTo(page, place)
  }
}

for (const title of ['Head office', 'Shop owner', 'Adviser', 'Beautician']) {
  test(`everything on home, in the workbench and among the notifications opens: ${title}`, async ({ page, merchant }) => {
    test.slow()
    const { faults, setTapped } = watchFaults(page)
    const done = new Set<string>()
    // Listening has started before this, so faults during signing in are recorded too, under the
    // label "start".
    await signIn(page, personOf(merchant, title))
    // Phase plans open without their introduction.
    await page.evaluate(() => localStorage.setItem('EDUCATIONAL_COOPERATION', JSON.stringify({ val: true, timer: 0 })))
    const home = page.locator('.dashboard')
    // Buttons of sections that are still loading would be missing when the looks are collected.
    await expect(home.locator('[aria-busy=true]')).toHaveCount(0)
    // Tabs are left out because they switch a part of home and open neither a page nor a sheet.
    await openEach(page, home.locator('button:visible:not([role=tab])'), { done, setTapped })

    await home.getByRole('button', { name: '更多' }).first().tap()
    await expect(page.getByRole('button', { name: '邀客管理' })).toBeVisible()
    await openEach(page, page.locator('.workbench .function-tile'), { done, setTapped })

    await page.getByRole('button', { name: '动态' }).last().tap()
    const messages = page.locator('.activity .row button')
    const showAll = page.getByRole('button', { name: '查看全部' })
    // Either of the two can appear, so this waits for whichever comes. Without it, the check for
    // the button below could run too early, as isVisible doesn't wait.
    await expect(messages.first().or(showAll)).toBeVisible()
    // The list starts with unread notifications. All of them may have been opened on home.
    if (await showAll.isVisible()) await showAll.tap()
    await expect(messages.first()).toBeVisible()
    await openEach(page, messages, { done, setTapped })
    expect(faults).toEqual([])
  })
}

test('pages that open before the configuration has loaded show the same as later', async ({ browser, merchant }) => {
  test.slow()
  const openings = [
    ['Head office', '添加顾客'],
    ['Adviser', '考勤'],
    ['Adviser', '服务日志'],
  ] as const
  async function openTile(page: Page, label: string) {
    await page.getByRole('button', { name: '更多' }).first().tap()
    await page.locator('.workbench .function-tile', { hasText: label }).first().tap()
    await expect(page.locator('.workbench')).toBeHidden()
  }
  const textOf = (page: Page) => page.locator('body').innerText()

  for (const [title, label] of openings) {
    const context = await browser.newContext({ baseURL: merchant.url })
    const early = await context.newPage()
    const staffOrConfiguration = /\/user\/\d+\/user\/\d+|\/metadata\?/
    // The delay has to be in place before signing in, so that the tile is opened while the
    // employee's data and the configuration are still on their way.
    await early.route(staffOrConfiguration, async route => {
      await new Promise(resolve => setTimeout(resolve, 1000))
      await route.continue()
    })
    await signIn(early, personOf(merchant, title))
    await openTile(early, label)

    // Pages of one context share their localStorage, so this one is signed in already. The route
    // belongs to the other page, so nothing is delayed here.
    const later = await context.newPage()
    await later.goto('/')
    await openTile(later, label)
    await expect(later.locator('[aria-busy=true], .loading-overlay')).toHaveCount(0)
    // Both texts are read again in each attempt, which gives the early page time to catch up once
    // its delayed answers are in.
    await expect(async () => expect(await textOf(early), `${title} ${label}`).toBe(await textOf(later))).toPass({ timeout: 15_000 })
    // A delayed request may still be waiting in its handler. Closing the context under it would
    // raise an error that has nothing to do with the comparison.
    await early.unrouteAll({ behavior: 'ignoreErrors' })
    await context.close()
  }
})

test('an employee without permissions sees no entry that needs one, and home sends no request that is refused', async ({
  page,
  merchant,
}) => {
  const { withdrawPermissions } = controlsAt(merchant.url)
  const adviser = personOf(merchant, 'Adviser')
  const pages = ['000', '010', '020', '030', '040', '050', '061', '062', '063', '064', '071', '100', '605'].map(no => `MAPP${no}`)
  // The permissions are withdrawn before signing in, so that home is built without them from the
  // start.
  await withdrawPermissions({ mobile: adviser.mobile, codes: [...pages, 'MGK041'] })
  const { faults } = watchFaults(page)
  await signIn(page, adviser)
  // A list of texts has to match in number and order, so an additional section fails as well. The
  // same goes for the tiles in the workbench.
  await expect(page.locator('.dashboard h2')).toHaveText(['常用', /^审计/])
  await expect(page.locator('.dashboard [aria-busy=true]')).toHaveCount(0)
  await page.getByRole('button', { name: '更多' }).tap()
  await expect(page.locator('.workbench .function-label')).toHaveText([
    '扫一扫',
    '审批',
    'AI对话',
    '邀客管理',
    '美容师六期管理表',
    '顾问每日六期管理表',
  ])
  await withdrawPermissions({ mobile: adviser.mobile, codes: [] })
  // Hiding the entries isn't enough: a section that still asked for its data would have been
  // refused, and would be recorded here.
  expect(faults).toEqual([])
})

test('WeCom opens each of its pages for each role', async ({ page, merchant }) => {
  test.slow()
  const { faults, setTapped } = watchFaults(page)
  await page.setViewportSize({ width: 1000, height: 812 })
  for (const title of ['Shop owner', 'Beautician']) {
    await page.goto(`${merchant.wecomClientUrl}?as=${personOf(merchant, title).mobile}`)
    const tools = page.getByLabel('Page')
    await expect(tools).toBeEnabled()
    // The pages are read from the list after each change of role, so each role is tested with what
    // it is offered.
    for (const tool of await tools.locator('option').allTextContents()) {
      setTapped(`${title} ${tool}`)
      // The wait for the navigation and the selection that causes it start together. If the
      // selection were awaited first, the event could be over before anyone listens.
      await Promise.all([page.waitForEvent('framenavigated'), tools.selectOption({ label: tool })])
      // The app runs in a frame of the client page, so its header and its loading signs have to be
      // looked up inside that frame.
      const app = page.frameLocator('iframe')
      await expect(app.locator('.a-header').last(), tool).toContainText(/\S{2}/)
      await expect(app.locator('[aria-busy=true], .loading-overlay, [role=alert]'), tool).toHaveCount(0)
    }
  }
  expect(faults).toEqual([])
})
