import { message } from '@/core/services'
import { failureText } from './failure-text'

/** An answer, or nothing when it failed, of which the visitor is told: `await told(getBill(id).then(contentOf))`. */
export async function told<Answer>(asked: Promise<Answer>) {
  try {
    return await asked
  } catch (reason) {
    if (reason instanceof Error) console.error(reason)
    message.error(failureText(reason))
  }
}
