import { ref, type Ref } from 'vue'
import { confirm } from '@/core/back/modal'
import { useBack } from '@/runtime/back'

/**
 * Input that isn't dropped without a question, whichever way the visitor leaves its page. `start` makes the record she
 * begins with.
 */
export function useDraft<Draft extends object>(start: () => Draft) {
  const draft = ref() as Ref<Draft>
  let kept = ''

  /** What is typed so far is in safe hands. */
  const keep = () => void (kept = JSON.stringify(draft.value))
  function restart() {
    draft.value = start()
    keep()
  }
  restart()

  const isChanged = () => JSON.stringify(draft.value) !== kept

  /** Asks when something was typed; answers whether it may go. */
  async function mayLeave() {
    if (isChanged() && !(await confirm({ content: '你修改的内容还未保存，确认离开吗？', confirmText: '离开' }))) return false
    keep()
    return true
  }
  useBack(async () => (await mayLeave()) && 'next', () => true)

  return { draft, isChanged, keep, restart, mayLeave }
}
