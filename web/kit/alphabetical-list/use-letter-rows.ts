import { computed, ref } from 'vue'
import { useNameSearch } from '../search/use-name-search'
import { toPinyinSlug } from '../search/pinyin'
import {
  buildLetterGroups,
  isAlreadySorted,
  nameOf,
  type LetterGroup,
  type ListCategory,
  type ListedEntry,
  type ListEntry,
} from './letter-groups'

interface Source {
  data: readonly ListCategory[]
  topEntries: readonly ListEntry[]
  labelKey: string
}

/** A row of the list: either a letter (`title`) or an entry (`listed`). */
interface LetterRow {
  id: string
  title?: string
  listed?: ListedEntry
}

const toRow = (listed: ListedEntry, index: number): LetterRow => ({ id: `${listed.entry.id} ${index}`, listed })

/**
 * Returns the `rows` of a list with letters, and the fields of `useNameSearch` to search the list. The caller has to call `loadInitials`;
 * until the initials have loaded, the rows are unsorted and have no letters. `entries` contains `topEntries` and all entries of the tab,
 * whatever the keyword is.
 */
export function useLetterRows(source: Readonly<Source>) {
  /** Index of the chosen tab: 0 for all categories, 1 for the first category. */
  const tab = ref(0)
  const categories = computed(() => (tab.value ? [source.data[tab.value - 1] ?? {}] : source.data))

  const above = computed(() => source.topEntries.map((entry): ListedEntry => ({ entry, name: nameOf(entry, source.labelKey), pinyin: '' })))
  const groups = computed(() => buildLetterGroups(categories.value, source.labelKey, search.hasPinyin.value ? toPinyinSlug : () => ''))
  const listed = computed(() => [...above.value, ...groups.value.flatMap(({ items }) => items)])
  const names = computed(() => listed.value.map(({ name }) => name))
  const search = useNameSearch(() => names.value)

  const rows = computed(() => {
    const { found, hasPinyin } = search
    if (found.value) return found.value.map(index => toRow(listed.value[index]!, index))
    const hasTitles = hasPinyin.value && !isAlreadySorted(categories.value)
    const rowsOf = ({ title, items }: LetterGroup): LetterRow[] => [...(hasTitles ? [{ id: title, title }] : []), ...items.map(toRow)]
    return [...above.value.map(toRow), ...groups.value.flatMap(rowsOf)]
  })

  return { tab, rows, entries: computed(() => listed.value.map(({ entry }) => entry)), ...search }
}
