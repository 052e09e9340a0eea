import { topPage, type Page } from './stack'
import { wait } from './wait'

/** The page that requested the response being handled, if another page is visible now. */
let leftPage: Page | undefined

/**
 * Returns the page for which the running code works: while a response is being handled, the page that requested it, otherwise the visible
 * page.
 */
export const workingPage = () => leftPage ?? topPage()

/** Whether the running code handles a response for a page that is no longer visible. */
export const isResponseLate = () => leftPage !== undefined

/** Number of steps that `continueFor` waits. A response is passed on by fewer promises before the code that handles it runs. */
const longestChain = 100

/**
 * Makes `isResponseLate` return `true` for the code that handles a response, if `page` is no longer visible. `page` is the page that requested
 * the response (`workingPage`). Without it, the response never counts as late. Call this function right before that code continues.
 *
 * The code after the `await` of a response runs in the same task of the browser as this function. The effect ends before the next task, which
 * could be a tap.
 */
export async function continueFor(page: Page | undefined) {
  leftPage = page === topPage() ? undefined : page
  for (let passed = 0; leftPage && passed < longestChain; passed++) await Promise.resolve()
  leftPage = undefined
}

/**
 * Returns a promise for data that several pages wait for. The code after it works for the page that has called this function, whichever page
 * has sent the request.
 */
export async function keepPage<Value>(shared: Promise<Value>): Promise<Value> {
  const page = workingPage()
  try {
    return await shared
  } finally {
    if (page && page !== topPage()) {
      // Continues in a task of its own, because other pages continue in this one.
      await wait(0)
      void continueFor(page)
    }
  }
}
