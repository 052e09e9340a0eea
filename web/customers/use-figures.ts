import { computed, onMounted } from 'vue'
import type { Subject } from '@/core/changes'
import type { CustomerScope } from '@/core/records/customer-lists'
import { message } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import type { ListState } from '@/kit/paging/use-pages'
import { whenIdle } from '@/runtime/idle'
import { onPageShow } from '@/runtime/page'
import { convertSearch, type QuickChoice } from '@/salon/customer-list/quick-choice'
import type { MemberListState } from '@/salon/customer-list/use-member-list-state'

/** Figures about the customers of the chosen shop and employees. They reload each time the page is shown. */
export function useFigures<Answer>(
  state: MemberListState, request: (scope: CustomerScope) => Promise<Answer>, options: { of: Subject | Subject[] },
) {
  const begin = useLatest(state.start)
  const figures = useLatest(request, options)

  async function load() {
    await begin.refresh()
    if (begin.failure.value) return
    state.follow()
    await figures.refresh(convertSearch(state.choice.value ?? {}))
    // The old figures stay, so the page itself doesn't show the failure.
    if (figures.failure.value && figures.answer.value) message.error(figures.failure.value)
  }
  // Another customer page may have changed the choice.
  onPageShow(load)
  // Every figure opens the list.
  const preload = () => void import('./member-list/member-list.vue').catch(() => undefined)
  onMounted(() => whenIdle(preload))

  function choose(choice: QuickChoice) {
    state.choose(choice)
    return load()
  }

  const failure = computed(() => begin.failure.value || figures.failure.value)
  return {
    answer: figures.answer,
    failure,
    /** For the `refresh-list` around the figures. */
    listState: computed((): ListState => {
      if (figures.answer.value) return figures.loading.value ? 'refreshing' : 'end'
      return failure.value ? 'failed' : 'loading'
    }),
    load,
    choose,
  }
}
