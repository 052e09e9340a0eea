import { confirm } from '@/runtime/confirm'
import { topPage } from '@/runtime/stack'
import { asSent, number, shape, text } from './shape'
import { createRequestId, unansweredPrefix } from './send-once'
import { db, metadata } from '../services'
import type { Reply } from '../wire'

/** A change without an answer. `mayBeMade` is `false` if every attempt failed because there was no connection. */
const unanswered = shape({ requestId: text, sentAt: number, mayBeMade: asSent<boolean> })
/** Milliseconds in which sending the same gift or payout again counts as a retry. After that, it counts as a new one. */
const longestRetry = 24 * 3600_000

/**
 * Sends a change that nobody can take back, such as a gift or a payout. If there was no answer and the user tries again, even after a restart
 * of the app, the request keeps its id, so that the server doesn't make the change twice. `thing` identifies what is given to whom.
 *
 * With `again`, such as "再赠送一次", asks the user after a retry whether to make the same change another time, unless the page has closed.
 */
export async function sendIrrevocable<Content>(
  thing: unknown[],
  send: (requestId: string) => Promise<Reply<Content>>,
  again?: string,
): Promise<Reply<Content>> {
  const key = unansweredPrefix + JSON.stringify([metadata.getMerchantId(), metadata.getMuser().id, ...thing])
  const earlier = db.getItem(key, unanswered)
  const isRetry = !!earlier?.requestId && Date.now() - (earlier.sentAt ?? 0) < longestRetry
  const requestId = isRetry ? earlier.requestId! : createRequestId()
  const mayBeMade = isRetry && !!earlier.mayBeMade
  db.setItem(key, { requestId, sentAt: Date.now(), mayBeMade: mayBeMade || navigator.onLine }, longestRetry / 1000)
  const page = topPage()
  const reply = await send(requestId)
  db.removeItem(key)
  if (!mayBeMade || !again || !reply.requestId) return reply
  const question = { title: '已提交成功，没有重复提交', content: `需要另外${again}吗？`, confirmText: again, cancelText: '不需要' }
  return (await confirm(question, page)) ? sendIrrevocable(thing, send, again) : reply
}
