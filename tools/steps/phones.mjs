import { closeBrowsers, openBrowser, pauseInFull } from './browsers.mjs'
import { median } from './measure.mjs'
import { startMerchant } from './merchant.mjs'

/**
 * A measurement: given a phone's page and its developer tools, answers with what it has found.
 * @typedef {(page: import('@playwright/test').Page, devtools: import('@playwright/test').CDPSession) => Promise<unknown>} Measure
 */

const phone = {
  viewport: { width: 375, height: 812 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'zh-CN',
}

/**
 * Builds of the app, each with a merchant server, on phones that are new each time. Each has a browser for itself, so that the
 * others can hold still while it is timed.
 */
export function openPhones() {
  const free = []
  const sites = {}

  const serve = form => startMerchant({ PORT: '0', WEB_ROOT: `dist/${form}`, DEV: 'yes' })

  /** Takes one measurement on a build: "web", "kit" or "bare". */
  async function once(form, work) {
    const { url } = await (sites[form] ??= serve(form))
    const browser = free.pop() ?? (await openBrowser())
    const context = await browser.newContext({ ...phone, baseURL: url })
    try {
      const page = await context.newPage()
      pauseInFull(page)
      const devtools = await context.newCDPSession(page)
      return await work(page, devtools)
    } finally {
      await context.close()
      free.push(browser)
    }
  }

  return {
    once,

    /**
     * Takes measurements on builds, such as `{ web: …, bare: … }`, in turn and several times; answers with each one's
     * median.
     * @template {string} Form
     * @param {Record<Form, Measure>} measures
     * @returns {Promise<Record<Form, number>>}
     */
    async inTurn(measures, times = 3) {
      const found = Object.entries(measures).map(([form, work]) => ({ form, work, figures: [] }))
      for (let time = 0; time < times; time++) {
        for (const { form, work, figures } of found) figures.push(await once(form, work))
      }
      return Object.fromEntries(found.map(({ form, figures }) => [form, median(figures)]))
    },

    async close() {
      await closeBrowsers()
      for (const site of Object.values(sites)) await (await site).stop()
    },
  }
}
