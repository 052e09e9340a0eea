import type { Subject } from '../changes'
import { db } from '../services'
import type { EpochMs, Reply } from '../wire'
import { isResultUnknown, noAnswer, type RequestFailure } from './failure'
import { describeUnknownResult } from './unknown-result'

/** Identifies a change, so that the server makes it only once even if the app sends it again after a lost response. */
export interface RequestIdentity {
  requestId: string
  /**
   * Asks for the reply to an earlier request without repeating the change. If the server hasn't received that request, it answers
   * `NOT_RECEIVED` and will never make the change.
   */
  onlyReply?: 'Y'
}

/** Returns a new identity. Nobody can guess its id, so nobody else can ask for the reply. */
export const createIdentity = (): RequestIdentity => ({
  requestId: crypto.getRandomValues(new Uint32Array(4)).reduce((text, part) => text + part.toString(36).padStart(7, '0'), ''),
})

const storageKey = 'serverConfirmsRequestIds'
export const requestKeptKeys = [storageKey]
/** Whether the server recognises repeated requests. Its replies then contain the id of the request, beginning with the sign-in. */
export const canAskForReplies = () => db.getItem(storageKey) === true
/** Stores whether the server recognises repeated requests. */
export function confirmRequestIds(isConfirmed: boolean) {
  if (isConfirmed !== canAskForReplies()) db.setItem(storageKey, isConfirmed, 0)
}

/** A change whose response was lost. */
interface LostChange extends Pick<Change, 'content' | 'isFinal'> {
  identity: RequestIdentity
  sentAt: EpochMs
}
/**
 * The last change of each subject, if its response was lost. If the user tries it again, it keeps its identity. Earlier changes don't keep
 * theirs: the server would only return the first reply, although the record may have changed since.
 */
const lostChanges = new Map<string, LostChange>()
/** Time in milliseconds after which the same change counts as a new one. */
const longestRetry = 600_000

/**
 * Called when a colleague has changed a record of this subject. If the user then tries the lost change again, it counts as a new one,
 * unless it is final.
 */
export function forgetLostChanges(subject: string) {
  if (!lostChanges.get(subject)?.isFinal) lostChanges.delete(subject)
}

/**
 * Returns the identity of an earlier attempt to make the same change, if its response was lost less than ten minutes ago. Otherwise returns
 * `undefined`.
 */
function findLostIdentity({ subject, content }: Change) {
  const lost = lostChanges.get(subject)
  return lost?.content === content && Date.now() - lost.sentAt < longestRetry ? lost.identity : undefined
}

interface Change {
  /** The address and all sent values as text. If they are the same, the user is trying the same change again. */
  content: string
  /** The subject that the request changes or, if it has none, the request's address. */
  subject: Subject | (string & {})
  /**
   * Whether colleagues can't undo the change, such as a deletion. It then keeps its identity even after a colleague's change, so that it is
   * made only once.
   */
  isFinal?: boolean
  /** Set if the caller decides whether the change is the same as an earlier one. See `createOnce`. */
  identity?: RequestIdentity
}

/**
 * Sends a change, and sends it a second time if the connection breaks. If the second response is also lost, the user can try the same
 * change again, and the server usually makes it only once (see `lostChanges`). If the server doesn't recognise repeated requests, sends the
 * change only once, and the error says that the change may have been saved.
 */
export async function sendOnce<Content>(
  change: Change,
  send: (identity: RequestIdentity) => Promise<Reply<Content>>,
): Promise<Reply<Content>> {
  const { content, subject, isFinal, identity: given } = change
  const identity = given ?? findLostIdentity(change) ?? createIdentity()
  const unknownResult = (): RequestFailure => ({ ...noAnswer, message: describeUnknownResult(subject) ?? noAnswer.message })
  if (identity.onlyReply && !canAskForReplies()) throw unknownResult()

  /** Sends the change, and stores whether the server recognises repeated requests. Rejects if the reply is empty. */
  async function attempt() {
    const reply = await send(identity)
    if (!reply.code) throw noAnswer
    const isConfirmed = reply.requestId === identity.requestId
    if (isConfirmed || reply.code === 'SUCCESS') confirmRequestIds(isConfirmed)
    return reply
  }
  try {
    const reply = await attempt().catch(reason => (reason === noAnswer && canAskForReplies() ? attempt() : Promise.reject(reason)))
    if (reply.code === 'SUCCESS') lostChanges.delete(subject)
    return reply
  } catch (reason) {
    if (!isResultUnknown(reason)) throw reason
    if (!canAskForReplies()) throw unknownResult()
    if (!given) lostChanges.set(subject, { identity, content, isFinal, sentAt: Date.now() })
    throw reason
  }
}
