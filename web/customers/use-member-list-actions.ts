import { computed, ref, shallowReactive, shallowRef, watch, type Ref } from 'vue'
import { can } from '@/core/metadata/permissions'
import type { Customer } from '@/core/records/customer'
import { router } from '@/core/services'
import type { Id } from '@/core/wire'
import { listClasses } from '@/salon/customer-classes/class-change'
import { useChosenCustomers } from '@/salon/customer-selection/chosen-customers'
import { getEntry, isBatch, type BatchAction, type ListAction } from './menu-entries'
import type { MemberListState } from './use-member-list-state'

function findCommonItems<Item>(customers: readonly Customer[], itemsOf: (customer: Customer) => readonly Item[]) {
  const [first = [], ...others] = customers.map(itemsOf)
  const texts = others.map(items => items.map(item => JSON.stringify(item)))
  return first.filter(item => texts.every(items => items.includes(JSON.stringify(item))))
}

const tagsOf = ({ tags }: Customer) => (tags ?? []).map(({ code }) => code)

/**
 * The "…" menu of a customer page, the selection of customers for a batch operation, and what the selected customers have
 * in common. `total` returns the number of customers in the list.
 */
export function useMemberListActions(state: MemberListState, rows: Ref<Customer[]> = shallowRef([]), total = () => rows.value.length) {
  const batchAction = ref<BatchAction>()
  const choice = useChosenCustomers(total)
  /** All customers that the list has contained so far. A colleague's change can move a selected customer out of the loaded rows. */
  const known = shallowReactive(new Map<Id, Customer>())
  watch(rows, now => now.forEach(row => known.set(row.id, row)), { immediate: true, flush: 'sync' })
  const selectedCustomers = computed(() => {
    const { mode, ids } = choice.chosen.value
    return mode === 'N' ? ids.flatMap(id => known.get(id) ?? []) : rows.value.filter(({ id }) => choice.isSelected(id))
  })

  const hasGrades = () => state.config.value.customerGlobalConfig?.[0]?.customerGrade?.isEnable === 'Y'

  function isOffered(action: ListAction) {
    const { permission, isFor } = getEntry(action)
    return (!permission || can(permission)) && (isFor?.(state.role.value) ?? true) && (action !== 'grade' || hasGrades())
  }

  const listEntries = (actions: readonly ListAction[]) => actions.filter(isOffered).map(key => ({ key, text: getEntry(key).text }))

  /** Opens the action's page or, for a batch operation, lets the user select customers. The page itself handles "add" and "contact". */
  function startAction(action: ListAction) {
    const { opens } = getEntry(action)
    if (opens) void router.push({ name: opens })
    else if (isBatch(action)) batchAction.value = action
  }

  function stopSelection() {
    batchAction.value = undefined
    choice.clear()
  }

  return {
    listEntries,
    startAction,
    batchAction,
    purpose: computed(() => batchAction.value && getEntry(batchAction.value)),
    stopSelection,
    ...choice,
    selectedCustomers,
    sharedTags: computed(() => findCommonItems(selectedCustomers.value, tagsOf)),
    sharedClasses: computed(() => findCommonItems(selectedCustomers.value, listClasses)),
  }
}

export type MemberListActions = ReturnType<typeof useMemberListActions>
