import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

/** Open browsers with their processes and the milliseconds for which they were paused. */
const open = new Map()

export async function openBrowser() {
  const program = await chromium.launchServer({
    executablePath: findBrowser(),
    args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost'],
  })
  const browser = await chromium.connect(program.wsEndpoint())
  open.set(browser, { program, held: 0, since: 0 })
  return browser
}

export const closeBrowsers = () => Promise.all([...open.values()].map(({ program }) => program.close()))

/** Runs `work` while all other browsers are paused. */
export async function runAlone(browser, work) {
  const others = [...open].filter(([other]) => other !== browser).map(([, state]) => state)
  for (const other of others) {
    other.since = Date.now()
    process.kill(-other.program.process().pid, 'SIGSTOP')
  }
  try {
    return await work()
  } finally {
    for (const other of others) {
      process.kill(-other.program.process().pid, 'SIGCONT')
      other.held += Date.now() - other.since
      other.since = 0
    }
  }
}

/** Makes `waitForTimeout` ignore the time for which the page's browser was paused. */
export function ignorePausedTime(page) {
  const wait = page.waitForTimeout.bind(page)
  const me = open.get(page.context().browser())
  const held = () => me.held + (me.since && Date.now() - me.since)
  page.waitForTimeout = async time => {
    for (let left = time, before; left > 0; left = held() - before) {
      before = held()
      await wait(left)
    }
  }
}
