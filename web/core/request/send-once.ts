import { confirm } from '@/runtime/confirm'
import { wait } from '@/runtime/wait'
import { db } from '../services'
import type { Reply } from '../wire'
import { isResultUnknown, noAnswer, timedOut } from './failure'
import { describeUnknownResult } from './unknown-result'

/**
 * Returns a new id for a change. The server makes a change only once, even if the app sends it again after a lost response. Nobody can guess
 * the id, so nobody else can get the reply.
 */
export const createRequestId = () =>
  crypto.getRandomValues(new Uint32Array(4)).reduce((text, part) => text + part.toString(36).padStart(7, '0'), '')

const storageKey = 'serverConfirmsRequestIds'
export const requestKeptKeys = [storageKey]
/** Whether the server recognises repeated requests. Its replies then contain the id of the request, beginning with the user's record. */
const canRepeat = () => db.getItem(storageKey) === true
/** Stores whether the server recognises repeated requests. */
export function confirmRequestIds(isConfirmed: boolean) {
  if (isConfirmed !== canRepeat()) db.setItem(storageKey, isConfirmed, 0)
}

const backOnline = () => new Promise<true>(resolve => addEventListener('online', () => resolve(true), { once: true }))

/** Asks the user whether to send a change again. If the phone is online again before there is an answer, the answer is yes. */
async function askToRetry() {
  const question = confirm({ title: '网络中断，还不确定是否已保存', content: '重试不会重复提交', confirmText: '重试' })
  const isConfirmed = await Promise.race([question, backOnline()])
  question.close()
  return isConfirmed
}

/** Milliseconds until a change without an answer is sent again. After the last one, the user is asked. */
const pauses = [0, 1000, 2000, 4000]

/**
 * Sends a change until there is an answer, so that the caller knows whether it was made. If this takes too long, asks the user whether to go
 * on. If the user declines, rejects with a message that says where to look whether the change was made. Never sends a change again if the
 * server doesn't recognise repeated requests, and asks nothing if there is nothing to look at (`describeUnknownResult`).
 */
export async function sendOnce(subject: string, send: () => Promise<Reply>): Promise<Reply> {
  const isOffline = !navigator.onLine
  const advice = describeUnknownResult(subject)
  let tries = 0
  for (;;) {
    try {
      const reply = await send()
      if (!reply.code) throw noAnswer
      if (reply.code === 'SUCCESS') confirmRequestIds(!!reply.requestId)
      return reply
    } catch (reason) {
      // A phone without a connection has sent nothing.
      if (isOffline || !isResultUnknown(reason)) throw reason
      const unknownResult = { ...noAnswer, message: advice ?? noAnswer.message }
      if (!canRepeat()) throw unknownResult
      const pause = reason === timedOut ? undefined : pauses[tries++]
      if (pause !== undefined) await Promise.race([wait(pause), backOnline()])
      else if (advice && (await askToRetry())) tries = 0
      else throw unknownResult
    }
  }
}
