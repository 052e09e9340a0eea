import { computed, onMounted } from 'vue'
import type { Subject } from '@/core/changes'
import type { CustomerScope } from '@/core/records/customer-lists'
import { message } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import type { ListState } from '@/kit/requests/use-pages'
import { whenIdle } from '@/runtime/idle'
import { onReturn } from '@/runtime/page'
import { toCustomerScope, type QuickChoice } from './quick-choice'
import type { MemberListState } from './use-member-list-state'

/**
 * Loads figures with `request` about the customers of the chosen shop and employees. Loads them again each time the page is shown, and
 * after changes of the subjects in `of`.
 */
export function useFigures<Answer>(
  state: MemberListState,
  request: (scope: CustomerScope) => Promise<Answer>,
  options: { of: Subject | Subject[] },
) {
  const begin = useLatest(state.start)
  const figures = useLatest(request, { ...options, shops: ({ shopIds }) => shopIds })

  async function loadFigures() {
    await begin.loadUnlessRunning()
    if (begin.failure.value) return
    state.applySharedChoice()
    await figures.loadUnlessRunning(toCustomerScope(state.choice.value ?? {}))
    // Shows the error as a message, because the page still displays the old figures.
    if (figures.failure.value && figures.answer.value) message.error(figures.failure.value)
  }
  void loadFigures()
  // Loads again, because the user may have chosen another shop on another customer page.
  onReturn(loadFigures)
  // Loads the code of the customer list in advance, because a tap on any figure opens the list.
  const preloadCustomerList = () => void import('./member-list/member-list.vue').catch(() => undefined)
  onMounted(() => whenIdle(preloadCustomerList))

  function changeScope(choice: QuickChoice) {
    state.choose(choice)
    return loadFigures()
  }

  const failure = computed(() => begin.failure.value || figures.failure.value)
  return {
    answer: figures.answer,
    failure,
    listState: computed((): ListState => {
      if (figures.answer.value) return figures.loading.value ? 'refreshing' : 'end'
      return failure.value ? 'failed' : 'loading'
    }),
    load: loadFigures,
    changeScope,
  }
}
