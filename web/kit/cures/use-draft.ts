import { ref, type Ref } from 'vue'
import { confirm } from '@/core/back/modal'

/** Input that isn't dropped without a question. `start` makes the record the visitor begins with. */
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
  const mayLeave = async () =>
    !isChanged() || (await confirm({ content: '你修改的内容还未保存，确认离开吗？', confirmText: '离开' }))

  return { draft, isChanged, keep, restart, mayLeave }
}
