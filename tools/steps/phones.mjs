import { closeBrowsers, ignorePausedTime, openBrowser } from './browsers.mjs'
import { median } from './measure.mjs'
import { startMerchant } from './merchant.mjs'

/**
 * A measurement in a page, with access to the developer tools.
 * @typedef {(page: import('@playwright/test').Page, devtools: import('@playwright/test').CDPSession) => Promise<unknown>} Measure
 */

const phone = {
  viewport: { width: 375, height: 812 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'zh-CN',
}

/** Opens the app on simulated phones. Each one has its own browser, so that all others can be paused during a measurement. */
export function openPhones() {
  const free = []
  const sites = {}

  const getServer = form =>
    form === 'huge'
      ? startMerchant({ PORT: '0', WEB_ROOT: 'dist/web', DEV: 'yes', HUGE: 'yes' })
      : startMerchant({ PORT: '0', WEB_ROOT: `dist/${form}`, DEV: 'yes' })

  /**
   * Runs `work(page, devtools)` with an empty page on a simulated phone without stored data, and returns its result. The phone is as fast
   * as this computer unless `work` slows it down. `form` is the build to which relative URLs belong ("web", "kit" or "bare"), or "huge" for
   * the web app with a large merchant.
   */
  async function measureOnce(form, work) {
    const { url } = await (sites[form] ??= getServer(form))
    const browser = free.pop() ?? (await openBrowser())
    // Animations are switched off, because nothing can be tapped while a page moves.
    const context = await browser.newContext({ ...phone, baseURL: url, reducedMotion: 'reduce' })
    try {
      const page = await context.newPage()
      ignorePausedTime(page)
      const devtools = await context.newCDPSession(page)
      return await work(page, devtools)
    } finally {
      await context.close()
      free.push(browser)
    }
  }

  return {
    measureOnce,

    /**
     * Runs measurements on several builds alternately, such as `{ web: …, bare: … }`. Returns the median for each build.
     * @template {string} Form
     * @param {Record<Form, Measure>} measures
     * @returns {Promise<Record<Form, number>>}
     */
    async measureAlternately(measures, times = 3) {
      const found = Object.entries(measures).map(([form, work]) => ({ form, work, figures: [] }))
      for (let time = 0; time < times; time++) {
        for (const { form, work, figures } of found) figures.push(await measureOnce(form, work))
      }
      return Object.fromEntries(found.map(({ form, figures }) => [form, median(figures)]))
    },

    async close() {
      await closeBrowsers()
      for (const site of Object.values(sites)) await (await site).close()
    },
  }
}
