import type { Reply } from '@/core/wire'

/** Number of replies that are kept for each sender. */
const mostReplies = 200

/** Replies to the latest requests of each sender, by the id and the address of the request. */
const repliesOf = new WeakMap<object, Map<string, Promise<Reply>>>()

/**
 * Calls `answer` only once for each `requestId` and address, and returns the reply. If the app repeats the request because the response was
 * lost, returns the first reply. After a refusal, a repeated request calls `answer` again. Without a `requestId`, always calls `answer`.
 * `sender` is an employee, or any object for all requests without a session.
 */
export function answerOnce(sender: object, address: string, requestId: string | undefined, answer: () => Promise<Reply>) {
  if (!requestId) return answer()
  const replies = repliesOf.get(sender) ?? new Map<string, Promise<Reply>>()
  repliesOf.set(sender, replies)
  const key = `${requestId} ${address}`
  const known = replies.get(key)
  if (known) return known

  const reply = answer().then(content => ({ ...content, requestId }))
  replies.set(key, reply)
  // If `answer` refuses the request, the app can send it again.
  reply.catch(() => replies.delete(key))
  if (replies.size > mostReplies) replies.delete(replies.keys().next().value!)
  return reply
}
