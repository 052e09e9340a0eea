import { getCurrentScope, onScopeDispose, ref, shallowRef } from 'vue'
import { onChange, type Subject } from '@/core/changes'
import { failureText } from '@/core/format/failure-text'

/**
 * Loads something and keeps only the response to the latest request. If the arguments differ from those of the last request,
 * the old answer is removed at once, so that no record is shown under another one's name; if they are the same, it stays until
 * the new one arrives, or if that fails.
 *
 *     const { answer, failure, loading, load } = useLatest((id: Id) => getBill(id).then(contentOf), { of: 'bill' })
 *
 * `of` names the subject that the answer shows: it is loaded again after a change.
 */
export function useLatest<Input extends unknown[], Answer>(
  request: (...input: Input) => Promise<Answer>,
  { of }: { of?: Subject | Subject[] } = {},
) {
  const answer = shallowRef<Answer>()
  /** Why the latest request failed, to be shown with "重试". */
  const failure = ref('')
  const loading = ref(false)
  /** The arguments of the latest request, and their JSON text. */
  let input: Input | undefined
  let inputText = ''
  let latest = 0
  let running: Promise<Answer | undefined> | undefined

  /** Removes the answer and ignores the running request. */
  function clear() {
    latest++
    input = undefined
    answer.value = undefined
    failure.value = ''
    loading.value = false
  }

  /** Resolves with the answer, or with `undefined` if the request failed or a later one replaced it. */
  function load(...input: Input) {
    return (running = run(input))
  }

  /** Loads again unless the same request is running. */
  const refresh = (...input: Input) =>
    loading.value && JSON.stringify(input) === inputText ? running! : load(...input)

  async function run(given: Input): Promise<Answer | undefined> {
    const text = JSON.stringify(given)
    if (text !== inputText) clear()
    inputText = text
    input = given
    const number = ++latest
    loading.value = true
    failure.value = ''
    try {
      const received = await request(...given)
      if (number !== latest) return
      answer.value = received
      loading.value = false
      return received
    } catch (reason) {
      if (reason instanceof Error) console.error(reason)
      if (number !== latest) return
      loading.value = false
      failure.value = failureText(reason, '加载失败')
    }
  }

  if (of) onChange(of, () => input && load(...input))
  if (getCurrentScope()) onScopeDispose(clear)
  return { answer, failure, loading, load, refresh, clear }
}
