/**
 * Measures a page: `visit` opens it and runs the given steps. Example of a file in tools/bench/:
 *
 *   import { visit } from '../steps/visit.mjs'
 *
 *   // Opening, scrolling and searching the customers.
 *   export const measure = visit('/_/as/13800000004', async ({ tap, scroll, type }) => [
 *     { name: 'A tap that opens the customers', value: await tap('顾客', '.member-row'), limit: 250 },
 *     { name: 'A frame while the customers scroll', value: await scroll(), limit: 34 },
 *     { name: 'A letter typed in their search', value: await type('搜索', '.member-row'), limit: 50 },
 *   ])
 *
 * The address signs in the user with that mobile number; append `?to=/#/pagesA/member/memberList` to open another page.
 * Values are milliseconds with a slowed CPU. Each is the median of three visits, each on a new simulated phone. Run one
 * file with `npm run bench -- customers`.
 */
import { measureScroll, median, measureTap, measureTyping } from './measure.mjs'

export const visit = (address, work) => createVisit('web', address, work)

/** Measures a component in the gallery. */
export const visitPiece = (piece, work) => createVisit('kit', `/_/as/13800000001?to=/gallery.html#/kit?piece=${piece}`, work)

/** Returns a function that visits a page three times and returns the median of each figure. */
const createVisit = (form, address, work) => async ({ measureOnce }) => {
  const visits = []
  for (let time = 0; time < 3; time++) {
    visits.push(await measureOnce(form, async (page, devtools) => {
      await page.goto(address)
      const figures = await work(createPageActions(page, devtools))
      return figures.map(figure => ({ ...figure, value: median([figure.value].flat()) }))
    }))
  }
  return visits[0].map((figure, place) => ({ ...figure, value: median(visits.map(figures => figures[place].value)) }))
}

function createPageActions(page, devtools) {
  const settle = () => page.waitForTimeout(1000)
  return {
    /** The Playwright page, for steps that aren't measured. */
    page,

    /** Adds a delay of 80 ms to all requests, as on a real network. */
    simulateNetworkDelay: () =>
      devtools.send('Network.emulateNetworkConditions', { offline: false, latency: 80, downloadThroughput: -1, uploadThroughput: -1 }),

    /** Taps a button when the page is idle. Returns the time until an element that matches `selector` can be tapped. */
    async tap(button, selector, comesByItself) {
      const target = page.getByRole('button', { name: button, exact: true }).first()
      await target.waitFor()
      await settle()
      return measureTap(page, target, selector, comesByItself)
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
