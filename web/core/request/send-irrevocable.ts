import { number, shape, text } from './shape'
import { createRequestId } from './send-once'
import { db } from '../services'
import type { Reply } from '../wire'

const unanswered = shape({ requestId: text, sentAt: number })
/** Milliseconds in which sending the same gift or payout again counts as a retry. After that, it counts as a new one. */
const longestRetry = 600_000

/**
 * Sends a change that nobody can take back, such as a gift or a payout. If there was no answer and the user tries again, even after a restart
 * of the app, the request keeps its id, so that the server doesn't make the change twice. `thing` identifies what is given to whom.
 */
export async function sendIrrevocable<Content>(thing: unknown[], send: (requestId: string) => Promise<Reply<Content>>) {
  const key = `UNANSWERED_${JSON.stringify(thing)}`
  const earlier = db.getItem(key, unanswered)
  const isSame = Date.now() - (earlier?.sentAt ?? 0) < longestRetry
  const requestId = (isSame && earlier?.requestId) || createRequestId()
  db.setItem(key, { requestId, sentAt: Date.now() }, longestRetry / 1000)
  const reply = await send(requestId)
  db.removeItem(key)
  return reply
}
