import { isSameJson } from './json'

type WithId = { id?: unknown }

const isListWithIds = (value: unknown): value is WithId[] =>
  Array.isArray(value) && value.every(item => (item as WithId | null)?.id !== undefined)

/**
 * Merges the user's and colleagues' changes to a list of records with ids. Records that both have changed are merged field by field. The
 * user's order is kept, and colleagues' new records follow at the end. A record that the user has deleted stays deleted; a record that a
 * colleague has deleted stays only if the user has changed it.
 */
function mergeLists(before: WithId[], mine: WithId[], latest: WithId[]) {
  const find = (list: WithId[], { id }: WithId) => (id === undefined ? undefined : list.find(each => each.id === id))
  const kept = mine.flatMap(item => {
    const [old, now] = [find(before, item), find(latest, item)]
    if (old && now) return mergeFields(old, item, now)
    return old && isSameJson(old, item) ? [] : item
  })
  return [...kept, ...latest.filter(item => !find(before, item) && !find(mine, item))]
}

function mergeValues(before: unknown, mine: unknown, latest: unknown) {
  if (isSameJson(mine, before)) return latest
  return Array.isArray(before) && Array.isArray(mine) && isListWithIds(latest) ? mergeLists(before, mine, latest) : mine
}

/**
 * Merges the user's and colleagues' changes to a record, field by field. If both have changed a field, the user's value is used, except for
 * lists of records with ids (`mergeLists`).
 */
function mergeFields<Fields extends object>(before: Fields, mine: Fields, latest: Fields): Fields {
  const names = Object.keys({ ...latest, ...mine }) as (keyof Fields)[]
  return Object.fromEntries(names.map(name => [name, mergeValues(before[name], mine[name], latest[name])])) as Fields
}

/**
 * Applies the user's changes, from `before` to `mine`, to the `latest` record, so that colleagues' changes are kept. Each field is one value,
 * except for lists of records with ids, which are merged record by record.
 */
export const mergeChanges = <Value extends object>(before: Value, mine: Value, latest: Value) =>
  (Array.isArray(latest) ? mergeValues(before, mine, latest) : mergeFields(before, mine, latest)) as Value

/**
 * Tracks which codes of a selection the server may have changed. `before` is the stored selection. Call the returned function with the
 * current selection at each attempt to save: it returns all codes that were added or removed in this or an earlier attempt, even if the
 * user has changed them back since.
 */
export function trackChoices(before: readonly string[]) {
  const touched = new Set<string>()
  return (chosen: readonly string[]) => {
    for (const code of [...before, ...chosen]) if (before.includes(code) !== chosen.includes(code)) touched.add(code)
    return touched
  }
}
