import { computed, watch } from 'vue'
import { getStatement, type StatementQuery } from '../calls/statement'
import { getNow } from '@/core/format/clock'
import { contentOf } from '@/core/request/content-of'
import { useLatest } from '@/kit/requests/use-latest'
import type { ListState } from '@/kit/requests/use-pages'
import type { StatementOptions } from './options'
import type { StatementScope } from './use-statement-scope'

const toFlag = (isOn: boolean) => (isOn ? 'Y' : 'N')

/** Loads a statement, and reloads it when its query or the options change. */
export function useStatement({ query }: Pick<StatementScope, 'query'>, options: () => StatementOptions) {
  const { answer, failure, load } = useLatest(
    async (asked: StatementQuery) => {
      const reply = await getStatement(asked)
      return { statement: contentOf(reply)?.[0] ?? {}, time: reply.timestamp ?? getNow() }
    },
    { of: 'bill', shops: ({ shopIdList }) => shopIdList },
  )

  function reload() {
    const { isZeroVisible, isToLocalShopVisible, isToOtherShopVisible } = options()
    if (!query.value) return
    return load({
      ...query.value,
      isZeroVisible: toFlag(isZeroVisible),
      isToLocalShopVisible: toFlag(isToLocalShopVisible),
      isToOtherShopVisible: toFlag(isToOtherShopVisible),
    })
  }
  watch(() => JSON.stringify([query.value, options()]), reload, { immediate: true })

  const state = computed((): ListState => {
    if (!answer.value) return failure.value ? 'failed' : 'loading'
    return Object.keys(answer.value.statement).length ? 'end' : 'empty'
  })
  return { answer, failure, state, reload }
}
