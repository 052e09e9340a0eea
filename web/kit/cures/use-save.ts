import { ref } from 'vue'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Reply } from '@/core/wire'
import { told } from './told'

/**
 * Sends something once at a time and takes nothing but the server's "SUCCESS" for success; why it failed is shown.
 * `accepted` runs after a success and still counts as saving, so that a second tap while the page closes sends nothing.
 *
 *     const { save, saving } = useSave(() => saveAction(form.value), () => router.back())
 */
export function useSave<Input extends unknown[], Content>(
  send: (...input: Input) => Promise<Reply<Content>>,
  accepted?: (reply: Reply<Content>) => unknown,
) {
  const saving = ref(false)
  let hasFailed = false

  async function sent(input: Input) {
    const reply = await send(...input)
    contentOf(reply)
    return reply
  }

  /** Answers whether the server has accepted it. */
  async function save(...input: Input) {
    if (saving.value) return false
    saving.value = true
    // Why it failed before would lie over what is saved now.
    if (hasFailed) message.hideToast()
    try {
      const reply = await told(sent(input))
      hasFailed = !reply
      if (reply) await accepted?.(reply)
      return !!reply
    } finally {
      saving.value = false
    }
  }

  return { save, saving }
}
