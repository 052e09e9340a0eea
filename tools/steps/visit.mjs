/**
 * Measures a page: `visit` opens it and runs the given steps. Example of a file in tools/bench/:
 *
 *   import { twoFrames, visit } from '../steps/visit.mjs'
 *
 *   // Opening, scrolling and searching the customers.
 *   export const measure = visit('/_/as/13800000004', async ({ tap, scroll, type }) => [
 *     { name: 'A tap that opens the customers', value: await tap('顾客', '.member-row'), limit: 250 },
 *     { name: 'A frame while the customers scroll', value: await scroll(), limit: twoFrames },
 *     { name: 'A letter typed in their search', value: await type('搜索', '.member-row'), limit: 50 },
 *   ])
 *
 * The address signs in the user with that mobile number; append `?to=/#/pagesA/member/memberList` to open another page.
 * Values are milliseconds with a slowed CPU. Run one file with `npm run bench -- customers`.
 */
import { measureReply, measureScroll, measureTap, measureTyping, median, secondFastest } from './measure.mjs'

/** Durations of two and three frames at 60 Hz, in milliseconds. */
export const twoFrames = 33.4
export const threeFrames = 50.1

export const visit = (address, work) => createVisit('web', address, work)

export const visitLargeMerchant = (address, work) => createVisit('huge', address, work)

/** Measures a component in the gallery. */
export const visitPiece = (piece, work) => createVisit('kit', `/_/as/13800000001?to=/gallery.html#/kit?piece=${piece}`, work)

/**
 * Returns a function that measures a page. If a value is close to its limit, it measures three times, or up to five times while the value
 * is above the limit, and returns the second-fastest one.
 */
const createVisit =
  (form, address, work) =>
  async ({ measureOnce }) => {
    const visitOnce = () =>
      measureOnce(form, async (page, devtools) => {
        await page.goto(address)
        const figures = await work(createPageActions(page, devtools))
        return figures.map(figure => ({ ...figure, value: median([figure.value].flat()) }))
      })
    const first = await visitOnce()
    if (first.every(({ value, limit }) => value < 0.8 * limit)) return first
    const visits = [first, await visitOnce(), await visitOnce()]
    const getResults = () =>
      first.map((figure, place) => ({ ...figure, value: secondFastest(visits.map(figures => figures[place].value)) }))
    while (visits.length < 5 && getResults().some(({ value, limit }) => value > limit)) visits.push(await visitOnce())
    return getResults()
  }

function createPageActions(page, devtools) {
  const settle = () => page.waitForTimeout(1000)
  return {
    /** The Playwright page, for steps that aren't measured. */
    page,

    simulateNetworkDelay: () =>
      devtools.send('Network.emulateNetworkConditions', { offline: false, latency: 80, downloadThroughput: -1, uploadThroughput: -1 }),

    /** Answers all requests whose URL contains `path` with this reply of the server. */
    replyTo: (path, reply) => page.evaluate(interceptRequests, { path, reply: JSON.stringify({ code: 'SUCCESS', ...reply }) }),

    /** Like `replyTo`, but the page doesn't get the reply until `measureReply` is called. */
    holdReplyTo: (path, reply) =>
      page.evaluate(interceptRequests, { path, reply: JSON.stringify({ code: 'SUCCESS', ...reply }), isHeld: true }),

    /**
     * Sends the reply after the page has requested it and is idle. Returns the time until an element that matches `selector` can be
     * tapped.
     */
    async measureReply(selector) {
      await page.waitForFunction(() => window.sendReply)
      await settle()
      return measureReply(page, selector)
    },

    /** Taps a button when the page is idle. Returns the time until an element that matches `selector` can be tapped. */
    async tap(button, selector, isSimulatedEvent) {
      const target = page.getByRole('button', { name: button, exact: true }).first()
      await target.waitFor()
      await settle()
      return measureTap(page, target, selector, isSimulatedEvent)
    },

    /** Scrolls the element in the middle of the screen, by default down. Returns the duration of each frame. */
    async scroll(distance = { yDistance: -6000 }) {
      await settle()
      return measureScroll(page, devtools, distance)
    },

    /**
     * Types a letter into a field three times. Returns the times until the text of the first element that matches
     * `selector` changes. If the server does the search, pass the field itself.
     */
    async type(field, selector) {
      await page.getByRole('textbox', { name: field }).tap()
      const times = []
      while (times.length < 3) {
        await settle()
        times.push(await measureTyping(page, selector))
        await page.keyboard.press('Backspace')
      }
      return times
    },
  }
}

/**
 * Answers `fetch` requests whose URL contains `path` with the text `reply`. With `isHeld`, the first of these requests sets
 * `window.sendReply`, and all wait until this function is called. Runs in the page.
 */
function interceptRequests({ path, reply, isHeld }) {
  const { fetch } = window
  // Encodes the reply before the measurement, because replies from a network are already encoded.
  const body = new TextEncoder().encode(reply)
  let sendReply
  const isSent = new Promise(resolve => (sendReply = resolve))
  if (!isHeld) sendReply()
  window.fetch = (url, options) => {
    if (!String(url).includes(path)) return fetch(url, options)
    window.sendReply = sendReply
    return isSent.then(() => new Response(body))
  }
}
