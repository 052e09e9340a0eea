import { topPage, type Page } from './stack'

/** The page that has sent the request whose response is being handled, if the user has left this page meanwhile. */
let leftPage: Page | undefined

/** Returns the page for which the running code works: the one that has sent the request whose response is being handled, or the visible page. */
export const workingPage = () => leftPage ?? topPage()

/** Whether the running code handles the response to a request of a page that the user has left meanwhile, or that is covered now. */
export const isResponseLate = () => leftPage !== undefined

/** Number of steps that `continueFor` waits. A response is passed on by fewer promises before the code that handles it runs. */
const longestChain = 100

/**
 * Called right before the code that has sent a request continues. `page` is the result of `workingPage` when the request was sent. Without
 * it, the response never counts as late.
 *
 * What follows the `await` of a response runs in the same task of the browser. `isResponseLate` becomes `false` before this task ends, so that
 * it never concerns a tap.
 */
export async function continueFor(page: Page | undefined) {
  leftPage = page === topPage() ? undefined : page
  for (let passed = 0; leftPage && passed < longestChain; passed++) await Promise.resolve()
  leftPage = undefined
}
