import { computed, onMounted } from 'vue'
import type { Subject } from '@/core/changes'
import type { CustomerScope } from '@/core/records/customer-lists'
import { message } from '@/core/services'
import { useLatest } from '@/kit/cures/use-latest'
import type { ListState } from '@/kit/paging/use-pages'
import { whenIdle } from '@/runtime/idle'
import { onPageShow } from '@/runtime/page'
import { convertSearch, type QuickChoice } from '@/salon/customer-list/quick-choice'
import type { MemberListState } from '@/salon/customer-list/use-member-list-state'

/** Figures about the customers of a page's choice, as they stand each time she sees the page. */
export function useFigures<Answer>(state: MemberListState, ask: (scope: CustomerScope) => Promise<Answer>, options?: { of: Subject }) {
  const begin = useLatest(state.start)
  const figures = useLatest(ask, options)

  async function load() {
    await begin.refresh()
    if (begin.failure.value) return
    state.follow()
    await figures.refresh(convertSearch(state.choice.value ?? {}))
    // Figures that are there already stay, so the page itself doesn't say it.
    if (figures.failure.value && figures.answer.value) message.error(figures.failure.value)
  }
  onPageShow(load)
  // Every figure leads to the list, whose code comes while she reads them.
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
    /** For the `refresh-list` that the figures stand in. */
    listState: computed((): ListState => {
      if (figures.answer.value) return figures.loading.value ? 'refreshing' : 'end'
      return failure.value ? 'failed' : 'loading'
    }),
    load,
    choose,
  }
}
