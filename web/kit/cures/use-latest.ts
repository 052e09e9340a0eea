import { getCurrentScope, onScopeDispose, ref, shallowRef } from 'vue'
import { onChange, type Subject } from '@/core/changes'
import { failureText } from './failure-text'

/**
 * Asks for something and keeps only the answer to the latest question, however late the others come. Another question
 * drops the old answer at once, so that nobody reads or edits one customer's record under another's name; the same
 * question again keeps it until the new one is there, and when that one fails.
 *
 *     const { answer, failure, loading, load } = useLatest((id: Id) => getBill(id))
 *
 * `of` names what the answer shows: after a change of it the question is asked again.
 */
export function useLatest<Question extends unknown[], Answer>(
  ask: (...question: Question) => Promise<Answer>,
  { of }: { of?: Subject | Subject[] } = {},
) {
  const answer = shallowRef<Answer>()
  /** Why the latest question has no answer, in words that can be shown. */
  const failure = ref('')
  const loading = ref(false)
  let asked = ''
  let question: Question | undefined
  let latest = 0
  let running: Promise<Answer | undefined> | undefined

  /** Drops the answer and whatever is still on its way. */
  function clear() {
    latest++
    question = undefined
    answer.value = undefined
    failure.value = ''
    loading.value = false
  }

  /** Resolves with the answer, or with nothing when it failed or came too late. */
  function load(...question: Question) {
    return (running = find(question))
  }

  /** Asks anew, for those who only want to be up to date: a question that is still out will do. */
  const refresh = (...question: Question) =>
    loading.value && JSON.stringify(question) === asked ? running! : load(...question)

  async function find(given: Question): Promise<Answer | undefined> {
    const text = JSON.stringify(given)
    if (text !== asked) clear()
    asked = text
    question = given
    const mine = ++latest
    loading.value = true
    failure.value = ''
    try {
      const got = await ask(...given)
      if (mine !== latest) return
      answer.value = got
      loading.value = false
      return got
    } catch (reason) {
      if (mine !== latest) return
      loading.value = false
      failure.value = failureText(reason, '加载失败')
    }
  }

  if (of) onChange(of, () => question && load(...question))
  if (getCurrentScope()) onScopeDispose(clear)
  return { answer, failure, loading, load, refresh, clear }
}
