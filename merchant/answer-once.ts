import type { Reply } from '@/core/wire'
import { Refusal } from './replies'
import type { Staff } from './salon/records'

/** Number of replies that are kept for each employee. */
const mostReplies = 200

const repliesOf = new WeakMap<Staff, Map<string, Promise<Reply>>>()

/**
 * Answers a request. If the app sends it again because the response was lost, returns the first reply instead of doing the work twice.
 * With `onlyReply`, refuses a request that hasn't been received before. Refused requests have changed nothing, so they are forgotten.
 */
export function answerOnce(me: Staff, { requestId, onlyReply }: Record<string, string | undefined>, answer: () => Promise<Reply>) {
  if (!requestId) return answer()
  const replies = repliesOf.get(me) ?? new Map<string, Promise<Reply>>()
  repliesOf.set(me, replies)
  const known = replies.get(requestId)
  if (known) return known

  const reply = onlyReply ? Promise.resolve(new Refusal('NOT_RECEIVED', '没有收到该请求').toReply()) : answer()
  replies.set(requestId, reply)
  reply.catch(() => replies.delete(requestId))
  if (replies.size > mostReplies) replies.delete(replies.keys().next().value!)
  return reply
}
