import { computed } from 'vue'
import { getTodoList } from '@/core/calls/todos'
import { checkNewInvitations, getCustomerSummary } from '@/core/calls/customers'
import { getDistributionCount } from '@/core/calls/figures'
import { servesCustomers } from '@/core/metadata/roles'
import type { CustomerScope, CustomerSearch } from '@/core/records/customer-lists'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useMemberListActions } from '../use-member-list-actions'
import { useMemberListState } from '../use-member-list-state'
import { openList } from '../open-list'
import { useFigures } from '../use-figures'
import { classFigures } from './class-figures'

async function loadFigures(scope: CustomerScope) {
  const [summary, newCustomers, todos] = await Promise.all([
    getCustomerSummary(scope).then(contentOf),
    getDistributionCount(scope).then(contentOf),
    getTodoList({ ...scope }).then(contentOf),
  ])
  return { summary, newCustomers, todos }
}

/** Loads the number of customers in each stage and class, and the to-dos about these customers. */
export function useMemberSchema(shopId?: Id) {
  const state = useMemberListState(undefined, shopId)
  const newInvitations = useLatest(
    (shopIds: Id) => {
      const { no } = state.user.value
      return checkNewInvitations({ shopIds, ...(servesCustomers(state.role.value) && { userNo: no }) }).then(contentOf)
    },
    { of: 'invitation', shops: shopIds => shopIds },
  )

  const { answer, ...figures } = useFigures(
    state,
    async scope => {
      // Checks for new invitations each time the page is shown, because the user may have looked at them on another page.
      if (state.shopId.value) void newInvitations.loadUnlessRunning(state.shopId.value)
      const [figures] = await Promise.all([loadFigures(scope), state.scheme.value || state.loadScheme()])
      return figures
    },
    { of: ['action', 'customer'] },
  )

  return {
    state,
    actions: useMemberListActions(state),
    ...figures,
    groups: computed(() => (answer.value && state.scheme.value ? classFigures(answer.value.summary, state.scheme.value) : [])),
    todos: computed(() => answer.value?.todos ?? []),
    /** Number of customers who were recently assigned to the user. */
    newCustomers: computed(() => (servesCustomers(state.role.value) ? (answer.value?.newCustomers ?? 0) : 0)),
    /** Whether there are inviters or invited friends whom no employee has looked at. */
    hasNewInvitations: computed(() => !!state.user.value.levels?.length && !!newInvitations.answer.value),
    open: (name: string, search: CustomerSearch) => openList(state.choice.value!, { name, search }),
  }
}
