import { ref } from 'vue'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Reply } from '@/core/wire'
import { showFailure } from './show-failure'

/**
 * Sends a change, one at a time, and shows why it failed; only the server's "SUCCESS" counts as success. `onSaved` runs
 * after that and still counts as saving, so that a second tap while the page closes sends nothing.
 *
 *     const { save, saving } = useSave(() => saveAction(form.value), () => closePage())
 *
 * `send` can also resolve with `false` if nothing was saved and the user knows why, and with `true` if everything was.
 */
export function useSave<Input extends unknown[], Result extends Reply | boolean>(
  send: (...input: Input) => Promise<Result>,
  onSaved?: (result: Exclude<Result, false>) => unknown,
) {
  const saving = ref(false)
  let hasFailed = false

  /** Returns the result of `send`. Throws the reply if the server has refused. */
  async function sendAndCheck(input: Input) {
    const result = await send(...input)
    if (typeof result !== 'boolean') contentOf(result)
    return result
  }

  async function save(...input: Input): Promise<boolean> {
    if (saving.value) return false
    saving.value = true
    if (hasFailed) message.hideToast()
    try {
      const result = await showFailure(sendAndCheck(input))
      hasFailed = !result
      if (result) await onSaved?.(result as Exclude<Result, false>)
      return !!result
    } finally {
      saving.value = false
    }
  }

  return { save, saving }
}
