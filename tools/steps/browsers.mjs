import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

/** The browsers that are open, each with its program and the time for which that was held still. */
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

/** Does something while all browsers but this one hold still. */
export async function alone(browser, work) {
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

/** Makes a page's pauses as long as they are said to be: the time doesn't count in which its browser is held still. */
export function pauseInFull(page) {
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
