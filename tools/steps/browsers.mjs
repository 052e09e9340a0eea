import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

/** The open browsers. For each one, the total time for which it was paused, in milliseconds, and since when it is paused now. */
const open = new Map()

/** Opens a browser that can only reach servers on this machine. */
export async function openBrowser() {
  const program = await chromium.launchServer({
    executablePath: findBrowser(),
    args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost'],
  })
  const browser = await chromium.connect(program.wsEndpoint())
  open.set(browser, { program, pausedTime: 0, pausedSince: 0 })
  return browser
}

export const closeBrowsers = () => Promise.all([...open.values()].map(({ program }) => program.close()))

/** Pauses all other browsers while `work` runs. */
export async function runAlone(browser, work) {
  const others = [...open].filter(([other]) => other !== browser).map(([, state]) => state)
  for (const other of others) {
    other.pausedSince = Date.now()
    process.kill(-other.program.process().pid, 'SIGSTOP')
  }
  try {
    return await work()
  } finally {
    for (const other of others) {
      process.kill(-other.program.process().pid, 'SIGCONT')
      other.pausedTime += Date.now() - other.pausedSince
      other.pausedSince = 0
    }
  }
}

/**
 * Makes `page.waitForTimeout` wait longer if the page's browser is paused meanwhile. The timeouts of other steps do count the pauses, so
 * they are raised to two minutes.
 */
export function ignorePausedTime(page) {
  page.setDefaultTimeout(120_000)
  const wait = page.waitForTimeout.bind(page)
  const state = open.get(page.context().browser())
  const pausedTime = () => state.pausedTime + (state.pausedSince && Date.now() - state.pausedSince)
  page.waitForTimeout = async time => {
    for (let left = time, before; left > 0; left = pausedTime() - before) {
      before = pausedTime()
      await wait(left)
    }
  }
}
