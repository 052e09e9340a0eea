import type { Reply } from '@/core/wire'
import { Refusal } from './replies'

/** Number of replies that are kept for each sender. */
const mostReplies = 200

/** Replies to the latest requests of each sender, by the id and the address of the request. */
const repliesOf = new WeakMap<object, Map<string, Promise<Reply>>>()

/**
 * Calls `answer` and returns its reply. If the app sends the same request again because the response was lost, returns the first reply
 * instead of doing the work twice. With `onlyReply`, never calls `answer`: if the request hasn't been received before, refuses it, also
 * if it arrives later. If `answer` refuses, the request is forgotten, so that it can be sent again. `sender` is an employee, or any
 * object for all requests without a session.
 */
export function answerOnce(
  sender: object,
  address: string,
  { requestId, onlyReply }: Record<string, string | undefined>,
  answer: () => Promise<Reply>,
) {
  if (!requestId) return answer()
  const replies = repliesOf.get(sender) ?? new Map<string, Promise<Reply>>()
  repliesOf.set(sender, replies)
  const key = `${requestId} ${address}`
  const known = replies.get(key)
  if (known) return known

  const reply = onlyReply
    ? Promise.resolve(new Refusal('NOT_RECEIVED', '没有收到该请求').toReply())
    : answer().then(content => ({ ...content, requestId }))
  replies.set(key, reply)
  reply.catch(() => replies.delete(key))
  if (replies.size > mostReplies) replies.delete(replies.keys().next().value!)
  return reply
}
