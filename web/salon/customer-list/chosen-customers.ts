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

/** Fields of a search for paging and statistics. */
const ofThePage = ['pageNum', 'pageSize', 'sceneForm', 'optType']
/** Fields of a search that a batch request doesn't send. It has its own shop. */
const ofTheList = [...ofThePage, 'dataRole', 'shopIds', 'startTime', 'endTime']

/** A filter can be a single value, "3,5" or a list. */
const asList = (value: unknown) => (Array.isArray(value) ? value : String(value).split(','))
const asText = (value: unknown) => (Array.isArray(value) ? value.join() : value)

const lists = [
  'departments', 'managementIds', 'propertyTypes', 'tags', 'accessChannels', 'classifyCodes', 'stageCodes', 'adviserNos',
  'beauticianNos',
]

/**
 * Returns the customers as fields of a batch request. `search` is the search that found them: without it, "all" would mean
 * every customer of the shop.
 */
export function batchTarget({ mode, ids }: ChosenCustomers, search: object): Record<string, unknown> {
  if (mode === 'N') return { customerIds: ids }
  const leftOut = mode === 'H' ? ofThePage : ofTheList
  const filter = Object.entries(search).filter(([name, value]) => !leftOut.includes(name) && value != null && value !== '')
  if (mode === 'H') {
    return { ...Object.fromEntries(filter.map(([name, value]) => [name, asText(value)])), excludeCustomerIds: ids }
  }
  const named = filter.find(([name]) => name === 'customerIds')
  if (named) return { isAll: 'Y', customerIds: asList(named[1]).map(Number) }
  return { ...Object.fromEntries(filter.map(([name, value]) => [name, lists.includes(name) ? asList(value) : value])), isAll: 'Y' }
}

/** The selection of customers across all pages of a list. `total` returns the number of customers in the list. */
export function useChosenCustomers(total: () => number) {
  const isAll = ref(false)
  const ticked = reactive(new Set<Id>())
  const leftOut = reactive(new Set<Id>())

  const chosen = computed((): ChosenCustomers => {
    if (!isAll.value) return { mode: 'N', ids: [...ticked], count: ticked.size }
    return { mode: leftOut.size ? 'H' : 'Y', ids: [...leftOut], count: total() - leftOut.size }
  })
  const isChosen = (id: Id) => (isAll.value ? !leftOut.has(id) : ticked.has(id))

  function choose(ids: readonly Id[], on: boolean) {
    const set = isAll.value ? leftOut : ticked
    for (const id of ids) if (on === isAll.value) set.delete(id)
    else set.add(id)
    if (isAll.value && leftOut.size >= total()) clear()
  }

  /** Selects all customers of the search, or restores the previous selection. */
  function chooseAll(on: boolean) {
    isAll.value = on
    leftOut.clear()
  }

  function clear() {
    chooseAll(false)
    ticked.clear()
  }

  return { chosen, isChosen, choose, chooseAll, clear }
}
