import { ref, type Ref } from 'vue'
import { confirm } from '@/core/back/modal'
import { useBack, useInput } from '@/runtime/back'

/**
 * Input that isn't dropped without a question, whichever way the visitor leaves its page. `start` makes the record she
 * begins with; nobody knows what becomes of it while it `isOnItsWay` to the server.
 */
export function useDraft<Draft extends object>(start: () => Draft, isOnItsWay = () => false) {
  const draft = ref() as Ref<Draft>
  let kept = ''
  let question: ReturnType<typeof confirm> | undefined

  /** What is typed so far is in safe hands; whoever went back while it was being saved needn't answer for it any more. */
  function keep() {
    kept = JSON.stringify(draft.value)
    question?.close()
  }
  function restart() {
    draft.value = start()
    keep()
  }
  restart()

  const isChanged = () => JSON.stringify(draft.value) !== kept

  /** Asks when something was typed; answers whether it may go. */
  async function mayLeave() {
    if (isChanged() || isOnItsWay()) {
      question = confirm({ content: '你修改的内容还未保存，确认离开吗？', confirmText: '离开' })
      const mayDrop = await question
      question = undefined
      if (!mayDrop) return false
    }
    keep()
    return true
  }
  useBack(async () => (await mayLeave()) && 'next', () => true)
  useInput(isChanged)

  return { draft, isChanged, keep, restart, mayLeave }
}
