import { createHash } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { isRecord } from '@/core/json'
import type { Reply } from '@/core/wire'
import { Refusal } from './replies'

/**
 * `mostReplies` is the number of replies that are kept for each sender. Replies whose JSON text is longer than `longestReply` characters
 * are kept without their content.
 */
const mostReplies = 2000
const longestReply = 100_000

interface Answered {
  /** Hash of the request's body. */
  body: string
  reply: Promise<Reply>
}
/** The latest changes of each sender with their replies. The key is the request's URL, which contains the `requestId`. */
const answeredBy = new WeakMap<object, Map<string, Answered>>()

/** Returns a hash of the request's body without the SMS code, because a new code confirms the same payout. */
function hashBody(body: unknown) {
  const text = JSON.stringify(body, (name, value: unknown) => (name === 'smsCode' ? undefined : value)) ?? ''
  return createHash('sha256').update(text).digest('base64')
}

/**
 * Calls `answer` only once for each change with a `requestId`, and returns the reply. If the app repeats the request because the response was
 * lost, returns the first reply. After a refusal, a repeated request calls `answer` again. Refuses an id that has been used for the same
 * address with another body. `sender` is an employee, or any object for all requests without a session.
 */
export async function answerOnce(
  sender: object,
  { method, url, query, body }: FastifyRequest,
  answer: () => Promise<Reply>,
): Promise<Reply> {
  const { requestId } = query as { requestId?: string }
  if (!requestId) return answer()
  // Requests with GET change nothing, except those that send a reminder or a text message.
  const isRead = method === 'GET' && !/\/(log_remind|sms_code)\?/.test(url)
  if (isRead) return { ...(await answer()), requestId }

  const answered = answeredBy.get(sender) ?? new Map<string, Answered>()
  answeredBy.set(sender, answered)
  const hash = hashBody(body)
  const known = answered.get(url)
  if (known) {
    const reply = await known.reply
    if (known.body !== hash) throw new Refusal('ALREADY_DONE', '该操作之前已成功，请刷新后查看')
    return reply
  }

  const reply = answer().then(content => ({ ...content, requestId }))
  answered.set(url, { body: hash, reply })
  if (answered.size > mostReplies) answered.delete(answered.keys().next().value!)
  try {
    const { content } = await reply
    const { length } = JSON.stringify(await reply)
    // Doesn't keep replies that contain a token. Otherwise, anyone who knows the `requestId` of a sign-in could get its token.
    if (isRecord(content) && 'jwt' in content) answered.delete(url)
    else if (length > longestReply) answered.set(url, { body: hash, reply: reply.then(long => ({ ...long, content: null })) })
  } catch {
    // Refused requests aren't remembered, so that the app can send them again.
    answered.delete(url)
  }
  return reply
}
