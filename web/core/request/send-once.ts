import { isRecord } from '../json'
import type { Reply } from '../wire'
import { noAnswer } from './failure'

/** Identifies a change, so that the server makes it only once even if the app sends it again after a lost response. */
export interface RequestIdentity {
  requestId: string
  /** Only asks for the reply. If the server hasn't received the change, it answers `NOT_RECEIVED` and never makes it. */
  onlyReply?: 'Y'
}

export const createIdentity = (): RequestIdentity => ({ requestId: `${Date.now()}${Math.random()}` })

/** The latest changes that got no answer, by content. If the user tries one of them again, it keeps its identity. */
const unanswered = new Map<string, RequestIdentity>()

/** Sends a change. If the connection breaks, sends it again once. `given` can contain its identity, otherwise a new one is created. */
export async function sendOnce<Content>(
  content: string,
  given: unknown,
  send: (identity: RequestIdentity) => Promise<Reply<Content>>,
): Promise<Reply<Content>> {
  const { requestId, onlyReply } =
    isRecord(given) && given.requestId ? (given as unknown as RequestIdentity) : (unanswered.get(content) ?? createIdentity())
  const identity = { requestId, ...(onlyReply && { onlyReply }) }
  async function attempt() {
    const reply = await send(identity)
    if (!reply.code) throw noAnswer
    return reply
  }
  try {
    const reply = await attempt().catch(reason => (reason === noAnswer ? attempt() : Promise.reject(reason)))
    unanswered.clear()
    return reply
  } catch (reason) {
    unanswered.set(content, identity)
    throw reason
  }
}
