import { topPage, type Page } from './stack'

/** The page that has sent the request whose response is being handled, if the user has left this page meanwhile. */
let leftPage: Page | undefined

/** Returns the page for which the running code works: the one that has sent the request whose response is being handled, or the visible page. */
export const workingPage = () => leftPage ?? topPage()

/** Whether the running code handles the response to a request of a page that the user has left meanwhile, or that is covered now. */
export const isResponseLate = () => leftPage !== undefined

/**
 * Called right before the code that has sent a request continues. `page` is the result of `workingPage` when the request was sent. Everything
 * that follows the `await` of a response runs in the same task, so `isResponseLate` is valid until the next task. Without `page`, the
 * response never counts as late.
 */
export function continueFor(page: Page | undefined) {
  leftPage = page === topPage() ? undefined : page
  if (leftPage) setTimeout(() => (leftPage = undefined))
}
