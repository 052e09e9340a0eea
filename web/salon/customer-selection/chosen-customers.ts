import { computed, reactive, ref } from 'vue'
import type { Id } from '@/core/wire'

/**
 * The customers of a batch operation: the selected ones ("N"), all that a search finds ("Y"), or all of them except some
 * ("H").
 */
export interface ChosenCustomers {
  mode: 'N' | 'Y' | 'H'
  /** The selected customers, or in mode "H" the excluded ones. */
  ids: Id[]
  count: number
}

/** Fields of a search that are for paging and statistics. A batch request never sends them. */
const pagingFields = ['pageNum', 'pageSize', 'sceneForm', 'optType']
/** Fields of a search that a batch request for all customers leaves out. It sends the shop in fields of its own. */
const omittedFields = [...pagingFields, 'dataRole', 'shopIds', 'startTime', 'endTime']

const toList = (value: unknown) => (Array.isArray(value) ? value : String(value).split(','))
const toText = (value: unknown) => (Array.isArray(value) ? value.join() : value)

const listFilters = [
  'departments',
  'managementIds',
  'propertyTypes',
  'tags',
  'accessChannels',
  'classifyCodes',
  'stageCodes',
  'adviserNos',
  'beauticianNos',
]

/** Converts the chosen customers to the fields of a batch request. In mode "Y", the caller has to add the shop. */
export function toBatchQuery({ mode, ids }: ChosenCustomers, search: object): Record<string, unknown> {
  if (mode === 'N') return { customerIds: ids }
  const leftOut = mode === 'H' ? pagingFields : omittedFields
  const filter = Object.entries(search).filter(([name, value]) => !leftOut.includes(name) && value != null && value !== '')
  if (mode === 'H') {
    return { ...Object.fromEntries(filter.map(([name, value]) => [name, toText(value)])), excludeCustomerIds: ids }
  }
  const named = filter.find(([name]) => name === 'customerIds')
  if (named) return { isAll: 'Y', customerIds: toList(named[1]).map(Number) }
  return { ...Object.fromEntries(filter.map(([name, value]) => [name, listFilters.includes(name) ? toList(value) : value])), isAll: 'Y' }
}

/** Manages which customers are selected on all pages of a list. `total` returns the number of customers in the list. */
export function useChosenCustomers(total: () => number) {
  const isAll = ref(false)
  const selected = reactive(new Set<Id>())
  const excluded = reactive(new Set<Id>())

  const chosen = computed((): ChosenCustomers => {
    if (!isAll.value) return { mode: 'N', ids: [...selected], count: selected.size }
    return { mode: excluded.size ? 'H' : 'Y', ids: [...excluded], count: total() - excluded.size }
  })
  const isSelected = (id: Id) => (isAll.value ? !excluded.has(id) : selected.has(id))

  /**
   * Selects (`on`) or deselects customers. If the user has selected all customers of the list and then deselected every one of them, those
   * who were selected one by one before are deselected as well.
   */
  function selectCustomers(ids: readonly Id[], on: boolean) {
    const set = isAll.value ? excluded : selected
    for (const id of ids)
      if (on === isAll.value) set.delete(id)
      else set.add(id)
    if (isAll.value && excluded.size >= total()) deselectAll()
  }

  /** Selects all customers of the list or, if `on` is `false`, only those that were selected one by one. */
  function selectAll(on: boolean) {
    isAll.value = on
    excluded.clear()
  }

  function deselectAll() {
    selectAll(false)
    selected.clear()
  }

  return { chosen, isSelected, selectCustomers, selectAll, clear: deselectAll }
}
