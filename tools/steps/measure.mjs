import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'
import { buildWhenChanged } from './build.mjs'
import { startMerchant } from './merchant.mjs'

/**
 * A measurement: given a phone's page and its developer tools, answers with a figure.
 * @typedef {(page: import('@playwright/test').Page, devtools: import('@playwright/test').CDPSession) => Promise<number>} Measure
 */

const phone = {
  viewport: { width: 375, height: 812 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'zh-CN',
}

/** A browser that shows builds of the app, each with a merchant server, on phones that are new each time. */
export async function openBench() {
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost'],
  })
  const sites = {}

  async function serve(form) {
    await buildWhenChanged(form)
    return startMerchant({ PORT: '0', WEB_ROOT: `dist/${form}`, DEV: 'yes' })
  }

  async function measure(form, work) {
    const { url } = await (sites[form] ??= serve(form))
    const context = await browser.newContext({ ...phone, baseURL: url })
    try {
      const page = await context.newPage()
      const devtools = await context.newCDPSession(page)
      await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
      return await work(page, devtools)
    } finally {
      await context.close()
    }
  }

  return {
    /**
     * Takes measurements on builds, such as `{ web: …, bare: … }`, in turn and many times; answers with each one's median.
     * @template {string} Form
     * @param {Record<Form, Measure>} measures
     * @returns {Promise<Record<Form, number>>}
     */
    async inTurn(measures, times = 15) {
      const found = Object.entries(measures).map(([form, work]) => ({ form, work, figures: [] }))
      for (let time = 0; time < times; time++) {
        for (const { form, work, figures } of found) figures.push(await measure(form, work))
      }
      return Object.fromEntries(found.map(({ form, figures }) => [form, median(figures)]))
    },

    async close() {
      await browser.close()
      for (const site of Object.values(sites)) await (await site).stop()
    },
  }
}

export const median = figures => figures.toSorted((a, b) => a - b)[Math.floor(figures.length / 2)]

/**
 * Runs in the page: answers with the moment at which the first frame has been drawn that shows such an element, or a
 * part of it, where it takes a tap.
 */
export function drawn(selector) {
  const takesTap = element => {
    const box = element.getBoundingClientRect()
    const [left, right] = [Math.max(box.left, 0), Math.min(box.right, innerWidth)]
    const [top, bottom] = [Math.max(box.top, 0), Math.min(box.bottom, innerHeight)]
    return left < right && top < bottom && element.contains(document.elementFromPoint((left + right) / 2, (top + bottom) / 2))
  }
  return new Promise((resolve, reject) => {
    setTimeout(() => reject(new Error(`For half a minute there was nothing to tap like ${selector}`)), 30_000)
    const look = () => {
      if (![...document.querySelectorAll(selector)].some(takesTap)) return requestAnimationFrame(look)
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now())
      port2.postMessage('')
    }
    requestAnimationFrame(look)
  })
}

/** Opens an address; answers with the milliseconds until an element with this CSS selector takes a tap. */
export async function timeToOpen(page, url, selector) {
  await page.addInitScript(`window.drawn = (${drawn})(${JSON.stringify(selector)})`)
  await page.goto(url, { waitUntil: 'commit' })
  return page.evaluate(() => window.drawn)
}

/** Taps; answers with the milliseconds until an element with this CSS selector, which the tap brings, takes a tap itself. */
export async function timeToAnswer(page, locator, selector) {
  // "void", or this would wait for the answer itself
  await page.evaluate(`void (window.answered = new Promise(resolve =>
    addEventListener('pointerdown', ({ timeStamp }) =>
      resolve((${drawn})(${JSON.stringify(selector)}).then(now => now - timeStamp)), { once: true, capture: true })))`)
  await locator.tap()
  return page.evaluate(() => window.answered)
}

/** Shows a piece of the kit; answers with the button that opens one of its states. */
export async function showPiece(page, piece, state) {
  await page.goto(`/_/as/13800000001?to=/gallery.html#/kit?piece=${piece}`)
  const button = page.getByRole('button', { name: state, exact: true })
  await button.waitFor()
  await page.waitForTimeout(500)
  return button
}

/**
 * Scrolls what stands in the middle of the page, by default a screen in a third of a second; answers with the
 * milliseconds that each frame took. A negative distance brings what lies below, or to the right.
 */
export async function framesOfScroll(page, devtools, way) {
  await page.evaluate(() => {
    window.times = []
    const note = time => requestAnimationFrame(next => window.times.push(next - time) && note(next))
    requestAnimationFrame(note)
  })
  await devtools.send('Input.synthesizeScrollGesture', { x: 190, y: 400, speed: 2400, ...way })
  return page.evaluate(() => window.times)
}

/** A line of 1.6 Mbit/s with a round trip of 150 ms. */
export async function slowLine(devtools) {
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 1_600_000 / 8,
    uploadThroughput: 750_000 / 8,
  })
}

/**
 * The bytes of memory that the page holds on to. What the browser compiles of its scripts doesn't count: that grows for
 * a while with every page, also the barest.
 */
export async function memoryHeld(devtools) {
  const chunks = []
  const take = ({ chunk }) => chunks.push(chunk)
  devtools.on('HeapProfiler.addHeapSnapshotChunk', take)
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  devtools.off('HeapProfiler.addHeapSnapshotChunk', take)

  const { snapshot, nodes } = JSON.parse(chunks.join(''))
  const { node_fields: fields, node_types: [kinds] } = snapshot.meta
  const [kind, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let held = 0
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (kinds[nodes[node + kind]] !== 'code') held += nodes[node + size]
  }
  return held
}
