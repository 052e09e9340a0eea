/**
 * For the figures of an area: a file in tools/bench/ that pays a page a visit, and what one does there.
 *
 *   import { visit } from '../steps/visit.mjs'
 *
 *   // How soon a beautician finds a customer.
 *   export const measure = visit('/_/as/13800000004', async ({ tap, scroll, type }) => [
 *     { name: 'A tap that opens the customers', value: await tap('顾客', '.member-row'), limit: 250 },
 *     { name: 'A frame while the customers scroll', value: await scroll(), limit: 34 },
 *     { name: 'A letter typed in their search', value: await type('搜索', '.member-row'), limit: 50 },
 *   ])
 *
 * The address signs in whoever has that mobile; `?to=/#/pagesA/member/memberList` after it leads on to a page. Values are
 * milliseconds on a slowed processor. There are three visits, each on a new phone, and medians count. `npm run bench --
 * customers` measures tools/bench/customers.mjs alone.
 */
import { framesOfScroll, median, timeToAnswer, timeToFollow } from './measure.mjs'

export const visit = (address, work) => visitOf('web', address, work)

/** A visit to the states of one piece of the kit. */
export const visitPiece = (piece, work) => visitOf('kit', `/_/as/13800000001?to=/gallery.html#/kit?piece=${piece}`, work)

const visitOf = (form, address, work) => async ({ once }) => {
  const visits = []
  for (let time = 0; time < 3; time++) {
    visits.push(await once(form, async (page, devtools) => {
      await page.goto(address)
      const figures = await work(handsOn(page, devtools))
      return figures.map(figure => ({ ...figure, value: median([figure.value].flat()) }))
    }))
  }
  return visits[0].map((figure, place) => ({ ...figure, value: median(visits.map(figures => figures[place].value)) }))
}

function handsOn(page, devtools) {
  const settle = () => page.waitForTimeout(1000)
  return {
    /** For what has to be done in between, unmeasured. */
    page,

    /** Lets answers take as long as from a merchant's server: what the app does meanwhile then costs nobody time. */
    answerAsUsual: () =>
      devtools.send('Network.emulateNetworkConditions', { offline: false, latency: 80, downloadThroughput: -1, uploadThroughput: -1 }),

    /** Taps a button once the page has come to rest; the time until what has this CSS selector takes a tap itself. */
    async tap(button, selector, comesByItself) {
      const target = page.getByRole('button', { name: button, exact: true }).first()
      await target.waitFor()
      await settle()
      return timeToAnswer(page, target, selector, comesByItself)
    },

    /** Scrolls what stands in the middle, down if not told otherwise; the time of each frame, of which the median counts. */
    async scroll(way = { yDistance: -6000 }) {
      await settle()
      return framesOfScroll(page, devtools, way)
    },

    /**
     * Types a letter into a field, three times, and takes it back; the times until the first thing with this CSS selector
     * says something else, of which the median counts. Where the server searches, let that be the field itself.
     */
    async type(field, selector) {
      await page.getByRole('textbox', { name: field }).tap()
      const times = []
      while (times.length < 3) {
        await settle()
        times.push(await timeToFollow(page, selector))
        await page.keyboard.press('Backspace')
      }
      return times
    },
  }
}
