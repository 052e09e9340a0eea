import { computed, reactive, ref } from 'vue'
import type { Id } from '@/core/wire'

/**
 * Which customers something is done for: those that were ticked ("N"), all that a search finds ("Y"), or all of them but
 * some ("H").
 */
export interface ChosenCustomers {
  mode: 'N' | 'Y' | 'H'
  /** Those ticked; in mode "H" those left out. */
  ids: Id[]
  count: number
}

/** What of a search says which page of it is shown, or is for the server's statistics. */
const ofThePage = ['pageNum', 'pageSize', 'sceneForm', 'optType']
/** What "all" leaves out besides: the batch names its own shop. */
const ofTheList = [...ofThePage, 'dataRole', 'shopIds', 'startTime', 'endTime']

/** A list filter arrives as one value, as "3,5" or as a list. */
const asList = (value: unknown) => (Array.isArray(value) ? value : String(value).split(','))
const asText = (value: unknown) => (Array.isArray(value) ? value.join() : value)

const lists = [
  'departments', 'managementIds', 'propertyTypes', 'tags', 'accessChannels', 'classifyCodes', 'stageCodes', 'adviserNos',
  'beauticianNos',
]

/**
 * The customers as a batch request names them. `search` is what the list was found with: without it the server would
 * take every customer of the shop for "all".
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

/** The choice of customers over all pages of a list, of which `total` tells how many there are. */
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

  /** All of the search, or again those that were ticked before. */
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
