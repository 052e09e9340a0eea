import type { Id } from '@/core/wire'

/** A tag after the name of an entry. */
export interface ListTag {
  text: string
  look?: 'ok' | 'warn' | 'off'
}

/** An entry that can be chosen. */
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
  /** The name in Latin letters. */
  en: string
}

export interface LetterGroup {
  title: string
  items: ListedEntry[]
}

/** Some lists show the short names of services. */
export const nameOf = (entry: ListEntry, field: string) =>
  String((entry as object as Record<string, unknown>)[field] ?? '')

/** A list that begins with this entry is already sorted. */
const keepsOrder = 9999
export const isFlat = ([first]: readonly ListCategory[]) => !!first?.items?.some(({ id }) => id === keepsOrder)

const inOrder = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0)

/** Groups entries by the first letter of their names. Other names come last, under "#". */
export function buildLetterGroups(
  categories: readonly ListCategory[],
  labelKey: string,
  slugOf: (name: string) => string,
): LetterGroup[] {
  const groups = new Map<string, (ListedEntry & { sortedBy: string })[]>()
  for (const entry of categories.flatMap(({ items }) => items ?? [])) {
    const name = nameOf(entry, labelKey)
    if (!name) continue
    const en = slugOf(name)
    const title = /^[a-z]/i.test(en) ? en[0]! : '#'
    const listed = { entry, name, en, sortedBy: en.toUpperCase() }
    const group = groups.get(title)
    if (group) group.push(listed)
    else groups.set(title, [listed])
  }
  const others = groups.get('#')
  groups.delete('#')
  const letters = [...groups].map(([title, items]) => ({ title, items }))
  if (!isFlat(categories)) {
    for (const { items } of letters) items.sort((one, other) => inOrder(one.sortedBy, other.sortedBy))
    letters.sort((one, other) => inOrder(one.title, other.title))
  }
  return others ? [...letters, { title: '#', items: others }] : letters
}
