import { computed, ref } from 'vue'
import { useNameSearch } from '../name-search/use-name-search'
import { toPinyinSlug } from '../pinyin/pinyin'
import {
  buildLetterGroups, isFlat, nameOf, type LetterGroup, type ListCategory, type ListedEntry, type ListEntry,
} from './letter-groups'

interface Source {
  data: readonly ListCategory[]
  topEntries: readonly ListEntry[]
  labelKey: string
}

/** A row of the list: a letter or an entry. */
interface LetterRow {
  id: string
  title?: string
  listed?: ListedEntry
}

const rowOf = (listed: ListedEntry, place: number): LetterRow => ({ id: `${listed.entry.id} ${place}`, listed })

/** The rows of a list with letters: all entries, those of one category, or the results of a search. */
export function useLetterRows(source: Readonly<Source>) {
  /** 0 shows all categories. */
  const tab = ref(0)
  const categories = computed(() => (tab.value ? [source.data[tab.value - 1] ?? {}] : source.data))

  const above = computed(() =>
    source.topEntries.map((entry): ListedEntry => ({ entry, name: nameOf(entry, source.labelKey), en: '' })))
  const groups = computed(() =>
    buildLetterGroups(categories.value, source.labelKey, search.hasPinyin.value ? toPinyinSlug : () => ''))
  const listed = computed(() => [...above.value, ...groups.value.flatMap(({ items }) => items)])
  const names = computed(() => listed.value.map(({ name }) => name))
  const search = useNameSearch(() => names.value)

  const rows = computed(() => {
    const { found, hasPinyin } = search
    if (found.value) return found.value.map(place => rowOf(listed.value[place]!, place))
    const hasTitles = hasPinyin.value && !isFlat(categories.value)
    const rowsOf = ({ title, items }: LetterGroup): LetterRow[] =>
      [...(hasTitles ? [{ id: title, title }] : []), ...items.map(rowOf)]
    return [...above.value.map(rowOf), ...groups.value.flatMap(rowsOf)]
  })

  return { tab, rows, entries: computed(() => listed.value.map(({ entry }) => entry)), ...search }
}
