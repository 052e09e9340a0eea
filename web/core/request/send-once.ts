import { confirm } from '@/runtime/confirm'
import { rememberPlace } from '@/runtime/layers'
import { wait } from '@/runtime/wait'
import { db } from '../services'
import type { Reply } from '../wire'
import { isResultUnknown, noAnswer, timedOut } from './failure'
import { describeUnknownResult, nameOfChange } from './unknown-result'

/**
 * Returns a new id for a change. The server makes a change only once, even if the app sends it again after a lost response. Nobody can guess
 * the id, so nobody else can get the reply.
 */
export const createRequestId = () =>
  crypto.getRandomValues(new Uint32Array(4)).reduce((text, part) => text + part.toString(36).padStart(7, '0'), '')

const storageKey = 'serverConfirmsRequestIds'
/** Prefix of the storage keys for gifts and payouts that the server hasn't answered yet (`sendIrrevocable`). */
export const unansweredPrefix = 'UNANSWERED_'
export const requestKeptKeys = [storageKey, (key: string) => key.startsWith(unansweredPrefix)]
/** Whether the server recognises repeated requests. This is known from its replies, which then contain the id of the request. */
const canRepeat = () => db.getItem(storageKey) === true
export function confirmRequestIds(isConfirmed: boolean) {
  if (isConfirmed !== canRepeat()) db.setItem(storageKey, isConfirmed, 0)
}

const backOnline = () => new Promise<true>(resolve => addEventListener('online', () => resolve(true), { once: true }))

/** Milliseconds to wait before each repetition of a request without an answer. */
const pauses = [0, 1000, 2000, 4000]

/**
 * Sends a request, and repeats it while there is no answer and `mayRepeat` returns `true`. Rejects if there is still no answer after the
 * last of the `pauses`, or immediately after a timeout, because the user has waited long enough.
 */
export async function repeatUntilAnswered<Content>(send: () => Promise<Reply<Content>>, mayRepeat: () => boolean) {
  for (const pause of pauses) {
    try {
      return await send()
    } catch (reason) {
      if (!isResultUnknown(reason) || reason === timedOut) throw reason
      if (mayRepeat()) await Promise.race([wait(pause), backOnline()])
      if (!mayRepeat()) throw reason
    }
  }
  return send()
}

/**
 * Milliseconds after which a change is only sent again if the user agrees. If the attempts fail quickly, the user is asked earlier: after
 * the last of the `pauses`.
 */
const longestRepetition = 10_000

/** Asks the user whether to send a change again. If the phone is back online before the user has chosen, resolves with `true`. */
async function askToRetry(name: string) {
  const question = confirm({ title: `${name}：网络中断，还不确定是否已保存`, content: '重试不会重复提交', confirmText: '重试' })
  const isConfirmed = await Promise.race([question, backOnline()])
  question.close()
  return isConfirmed
}

/**
 * The latest unanswered change of each record. An earlier change of the same record isn't repeated, because it could undo the later one.
 */
const latestChanges = new Map<string | symbol, symbol>()

interface Change {
  /** The subject that the request changes or, if it has none, the request's address. */
  subject: string
  /** Identifies the record that is changed. `undefined` if the request creates one. */
  record?: string
  /** Whether the request replaces stored data by a changed copy (see `RequestFlags`). */
  isReplacement?: boolean
}

/**
 * Sends a change until there is an answer, so that the caller knows whether it was made. If this takes too long, asks the user whether to go
 * on. If the user declines, rejects with a message that says where to look whether the change was made.
 *
 * Stops without a question if the user has left the page, sheet or form that has sent the change, if the same record has been changed since,
 * or if the server doesn't recognise repeated requests. Also asks nothing about a replacement, because by the time the user answers, it could
 * undo a colleague's change, and about changes that users can't look up (`describeUnknownResult`).
 */
export async function sendOnce({ subject, record, isReplacement }: Change, send: () => Promise<Reply>): Promise<Reply> {
  // Without a connection, nothing is sent, so there is no unknown result to ask about.
  if (!navigator.onLine) return send()
  const change = Symbol()
  const key = record ?? change
  latestChanges.set(key, change)
  // Chat messages are repeated even after the user has left the chat, because leaving a chat doesn't discard sent messages.
  const isPlaceOpen = subject === 'chat' ? () => true : rememberPlace()
  const mayRepeat = () => canRepeat() && isPlaceOpen() && latestChanges.get(key) === change

  async function attempt() {
    const reply = await send()
    if (!reply.code) throw noAnswer
    if (reply.code === 'SUCCESS') confirmRequestIds(!!reply.requestId)
    return reply
  }
  const name = nameOfChange(subject)
  try {
    for (;;) {
      const startedAt = Date.now()
      const isTimeUp = () => !!name && Date.now() - startedAt > longestRepetition
      try {
        return await repeatUntilAnswered(attempt, () => mayRepeat() && !isTimeUp())
      } catch (reason) {
        if (!isResultUnknown(reason)) throw reason
        const isWanted = name && !isReplacement && mayRepeat() && (await askToRetry(name))
        if (!isWanted || !mayRepeat()) throw { ...noAnswer, message: describeUnknownResult(subject) ?? noAnswer.message }
      }
    }
  } finally {
    if (latestChanges.get(key) === change) latestChanges.delete(key)
  }
}
