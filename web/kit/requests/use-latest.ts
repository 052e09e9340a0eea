import { getCurrentScope, onScopeDispose, ref, shallowRef } from 'vue'
import { onChange, type ShownShops, type Subject } from '@/core/changes'
import { failureText } from '@/core/format/failure-text'

/**
 * Loads something when `load` is called, and keeps only the response to the latest request. When the arguments change, the old answer is
 * removed at once, so that no record is shown under the name of another one. Otherwise the old answer stays until the new one arrives. To
 * load again whenever a query changes, use `useLatestOf`.
 *
 *     const { answer, failure, loading, load } = useLatest((id: Id) => getBill(id).then(contentOf), { of: 'bill' })
 *
 * `of` names the subject that the answer shows. After a change of this subject, it is loaded again. `shops` returns the shops whose
 * records are shown; changes in other shops are then ignored.
 */
export function useLatest<Input extends unknown[], Answer>(
  request: (...input: Input) => Promise<Answer>,
  { of, shops }: { of?: Subject | Subject[]; shops?: (...input: Input) => ShownShops } = {},
) {
  const answer = shallowRef<Answer>()
  const failure = ref('')
  const loading = ref(false)
  let input: Input | undefined
  let inputText = ''
  let latest = 0
  let running: Promise<Answer | undefined> | undefined
  /** Whether there was a change since the running request was sent. */
  let isOutdated = false

  /** Removes the answer, and ignores the responses to earlier requests. */
  function clearAnswer() {
    latest++
    input = undefined
    answer.value = undefined
    failure.value = ''
    loading.value = false
  }

  /**
   * Sends a request that replaces earlier ones. Resolves with the answer, or with `undefined` if a later request has replaced it or if it
   * failed; `failure` then says why.
   */
  function load(...input: Input) {
    return (running = sendRequest(input))
  }

  /**
   * Like `load`, but doesn't send the request again while one with the same arguments is running. Resolves with the answer of the running
   * request instead.
   */
  const loadUnlessRunning = (...input: Input) => (loading.value && JSON.stringify(input) === inputText ? running! : load(...input))

  async function sendRequest(newInput: Input): Promise<Answer | undefined> {
    const text = JSON.stringify(newInput)
    if (text !== inputText) clearAnswer()
    inputText = text
    input = newInput
    const number = ++latest
    isOutdated = false
    loading.value = true
    failure.value = ''
    try {
      const received = await request(...newInput)
      if (number !== latest) return
      answer.value = received
      afterRequest()
      return received
    } catch (reason) {
      if (reason instanceof Error) console.error(reason)
      if (number !== latest) return
      failure.value = failureText(reason, '加载失败')
      afterRequest()
    }
  }

  function afterRequest() {
    loading.value = false
    if (isOutdated) refreshAfterChange()
  }

  /**
   * Loads again with the same arguments; does nothing if nothing has been loaded yet. Waits for a running request instead of cancelling it,
   * because frequent changes could otherwise keep any answer from being shown.
   */
  function refreshAfterChange() {
    if (loading.value) isOutdated = true
    else if (input) void load(...input)
  }

  if (of) onChange(of, refreshAfterChange, shops && (() => input && shops(...input)))
  if (getCurrentScope()) onScopeDispose(clearAnswer)
  return { answer, failure, loading, load, loadUnlessRunning, clear: clearAnswer }
}
