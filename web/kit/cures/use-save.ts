import { ref } from 'vue'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Reply } from '@/core/wire'
import { showFailure } from './show-failure'

/**
 * Sends a change, one at a time, and shows why it failed; only the server's "SUCCESS" counts as success. `onSaved` runs
 * after that and still counts as saving, so that a second tap while the page closes sends nothing.
 *
 *     const { save, saving } = useSave(() => saveAction(form.value), () => router.back())
 */
export function useSave<Input extends unknown[], Content>(
  send: (...input: Input) => Promise<Reply<Content>>,
  onSaved?: (reply: Reply<Content>) => unknown,
) {
  const saving = ref(false)
  let hasFailed = false

  async function sendAndCheck(input: Input) {
    const reply = await send(...input)
    contentOf(reply)
    return reply
  }

  /** Resolves with whether the server has accepted the change. */
  async function save(...input: Input) {
    if (saving.value) return false
    saving.value = true
    if (hasFailed) message.hideToast()
    try {
      const reply = await showFailure(sendAndCheck(input))
      hasFailed = !reply
      if (reply) await onSaved?.(reply)
      return !!reply
    } finally {
      saving.value = false
    }
  }

  return { save, saving }
}
