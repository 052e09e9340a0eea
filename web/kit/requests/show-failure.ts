import { failureText } from '@/core/format/failure-text'
import { isCancelled, noAnswer } from '@/core/request/failure'
import { message } from '@/core/services'

/**
 * Resolves with a promise's value. If it fails, shows why and resolves with `undefined`. Cancelled requests show no message:
 *
 *     const bill = await showFailure(getBill(id).then(contentOf))
 */
export async function showFailure<Value>(promise: Promise<Value>): Promise<Value | undefined> {
  try {
    return await promise
  } catch (reason) {
    if (reason instanceof Error) console.error(reason)
    if (!isCancelled(reason)) message.error(failureText(reason))
  }
}

/**
 * Shows why something beside a page's main content couldn't be loaded. `text` is the `failure` of a loader. Shows nothing if there was no
 * answer, because the main content already says that there is no network.
 */
export function showSideFailure(text: string) {
  if (text && text !== noAnswer.message) message.error(text)
}
