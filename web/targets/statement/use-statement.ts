import { computed } from 'vue'
import { getStatement } from '../calls/statement'
import { getNow } from '@/core/format/clock'
import { contentOf } from '@/core/request/content-of'
import type { YesNo } from '@/core/wire'
import { useLatestOf } from '@/kit/requests/use-latest-of'
import type { ListState } from '@/kit/requests/use-pages'
import type { StatementOptions } from './options'
import type { StatementScope } from './use-statement-scope'

const toFlag = (isOn: boolean): YesNo => (isOn ? 'Y' : 'N')

export function useStatement({ query }: Pick<StatementScope, 'query'>, options: () => StatementOptions) {
  const completeQuery = computed(() => {
    const { isZeroVisible, isToLocalShopVisible, isToOtherShopVisible } = options()
    return (
      query.value && {
        ...query.value,
        isZeroVisible: toFlag(isZeroVisible),
        isToLocalShopVisible: toFlag(isToLocalShopVisible),
        isToOtherShopVisible: toFlag(isToOtherShopVisible),
      }
    )
  })
  const { answer, failure, refresh } = useLatestOf(
    () => completeQuery.value || undefined,
    async asked => {
      const reply = await getStatement(asked)
      return { statement: contentOf(reply)?.[0] ?? {}, time: reply.timestamp ?? getNow() }
    },
    { of: 'bill', shops: ({ shopIdList }) => shopIdList },
  )

  const state = computed((): ListState => {
    if (!answer.value) return failure.value ? 'failed' : 'loading'
    return Object.keys(answer.value.statement).length ? 'end' : 'empty'
  })
  return { answer, failure, state, refresh }
}
