import { ref } from 'vue'
import { contentOf } from '@/core/request/content-of'
import { explainAsEarlier, type RequestFailure } from '@/core/request/failure'
import { message } from '@/core/services'
import type { Reply } from '@/core/wire'
import { usePageOpen } from '@/runtime/page'
import { showFailure } from './show-failure'
import { whileSlow } from './while-loading'

/** Milliseconds after the start of a save in which another tap counts as a double tap and is ignored. */
const doubleTapTime = 600

/**
 * Sends changes, and shows why one has failed. The loading dialog appears after a second. `save` resolves with `true` if the server has
 * answered "SUCCESS". If `save` is called while another change is being saved, it sends nothing and resolves with `false`. `onSaved` runs
 * before `save` resolves and still counts as saving, so that a second tap while the page closes sends nothing.
 *
 * After the user has left the page, `onSaved` isn't called and `save` resolves with `false`, so that callers show no message about a success
 * on the next page. What has to follow a change in any case belongs to `send`.
 *
 *     const { save, saving } = useSave(
 *       (todo: Todo, remark: string) => saveAction(todo.id, { remark }),
 *       (_, todo) => message.showToast({ title: `已保存：${todo.name}` }),
 *     )
 *     save(todo.value, draft.value.remark)
 *
 * Pass the record and everything else that the change depends on to `save`. Both functions receive it, whereas the state of the page may
 * belong to another record by the time a response arrives.
 *
 * Instead of a reply, `send` can resolve with `true` if everything was saved, or with `false` if nothing was and the user knows why.
 */
export function useSave<Input extends unknown[], Result extends Reply | boolean>(
  send: (...input: Input) => Promise<Result>,
  onSaved?: (result: Exclude<Result, false>, ...input: Input) => unknown,
) {
  const saving = ref(false)
  const isPageOpen = usePageOpen()
  let startedAt = -Infinity
  let hasFailed = false

  /** Sends the change, and throws the reply if the server refuses it. */
  async function sendAndCheck(input: Input) {
    try {
      const result = await send(...input)
      if (typeof result !== 'boolean') contentOf(result)
      return result
    } catch (reason) {
      throw isPageOpen() ? reason : explainAsEarlier(reason as RequestFailure)
    }
  }

  async function save(...input: Input): Promise<boolean> {
    if (saving.value) {
      // The user may have left the record that is still being saved, and now wants to save the next one.
      if (performance.now() - startedAt > doubleTapTime) message.error('上一个操作还未完成，请稍候')
      return false
    }
    saving.value = true
    startedAt = performance.now()
    if (hasFailed) message.hideToast()
    try {
      const result = await showFailure(whileSlow(sendAndCheck(input)))
      hasFailed = !result
      if (!result || !isPageOpen()) return false
      await onSaved?.(result as Exclude<Result, false>, ...input)
      return true
    } finally {
      saving.value = false
    }
  }

  return { save, saving }
}
