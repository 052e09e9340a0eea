import type { Id } from '@/core/wire'

export interface ListTag {
  text: string
  look?: 'ok' | 'warn' | 'off'
}

export interface ListEntry {
  id: Id | string
  name?: string
  disabled?: boolean
  tags?: readonly ListTag[]
}

export interface ListCategory {
  id?: Id | string
  name?: string
  items?: ListEntry[] | null
}

export interface ListedEntry {
  entry: ListEntry
  name: string
  /** The name in pinyin, such as "MeiRongShi". */
  pinyin: string
}

export interface LetterGroup {
  title: string
  items: ListedEntry[]
}

export const nameOf = (entry: ListEntry, field: string) => String((entry as object as Record<string, unknown>)[field] ?? '')

/** If a list contains an entry with this id, its entries are already sorted. */
const sortedListMarker = 9999
export const isAlreadySorted = ([first]: readonly ListCategory[]) => !!first?.items?.some(({ id }) => id === sortedListMarker)

const compareTexts = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0)

/**
 * Groups entries by the first letter of their names in pinyin. Small letters have groups of their own, after the capitals. Names that don't
 * begin with a letter come last, under "#". Entries without a name are left out. Entries for which `isAlreadySorted` returns `true` keep
 * their order.
 */
export function buildLetterGroups(
  categories: readonly ListCategory[],
  labelKey: string,
  toPinyin: (name: string) => string,
): LetterGroup[] {
  const groups = new Map<string, (ListedEntry & { sortKey: string })[]>()
  for (const entry of categories.flatMap(({ items }) => items ?? [])) {
    const name = nameOf(entry, labelKey)
    if (!name) continue
    const pinyin = toPinyin(name)
    const title = /^[a-z]/i.test(pinyin) ? pinyin[0]! : '#'
    const listed = { entry, name, pinyin, sortKey: pinyin.toUpperCase() }
    const group = groups.get(title)
    if (group) group.push(listed)
    else groups.set(title, [listed])
  }
  const others = groups.get('#')
  groups.delete('#')
  const letters = [...groups].map(([title, items]) => ({ title, items }))
  if (!isAlreadySorted(categories)) {
    for (const { items } of letters) items.sort((one, other) => compareTexts(one.sortKey, other.sortKey))
    letters.sort((one, other) => compareTexts(one.title, other.title))
  }
  return others ? [...letters, { title: '#', items: others }] : letters
}
