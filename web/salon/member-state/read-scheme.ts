import type { MetadataModel } from '@/core/metadata/models'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { firstOfEach, type MapItem } from './metadata-maps'

/** Models as some shops or departments may use them; null where they may use nothing of one. */
export type Scheme = Record<string, unknown>

/** Ids of shops, or under such ids ("3,5") the numbers of departments. */
export type ShopSpec = readonly Id[] | Record<string, string[]>

const isList = (value: unknown): value is MapItem[] => Array.isArray(value)
const keyOf = ({ code, no, id }: MapItem) => code ?? no ?? id

/** What either of two departments may use. */
function merge(some: Scheme, more: Scheme): Scheme {
  const merged = { ...some }
  for (const [model, items] of Object.entries(more)) {
    const held = some[model]
    merged[model] = isList(items) && isList(held) ? firstOfEach([...items, ...held], keyOf) : (items ?? held)
  }
  return merged
}

/** What a department may use: its own schemes, or where it has none the merchant's. */
export function ownScheme({ defaultScheme, originScheme: _, ...own }: Scheme) {
  return Object.keys(own).length ? own : ((defaultScheme ?? {}) as Scheme)
}

/** Models as some shops or departments may use them; of several departments, whatever any of them may. */
export async function readScheme(wanted: readonly MetadataModel[], spec: ShopSpec): Promise<Scheme> {
  const read = (departments: Record<string, string[]>): Promise<Scheme> => metadata.get(wanted, { shops: [], departments })
  if (Array.isArray(spec)) return metadata.get(wanted, { shops: spec as Id[] })
  const [[shops, departments] = ['', []]] = Object.entries(spec as Record<string, string[]>)
  if (departments.length < 2) return read(spec as Record<string, string[]>)
  const schemes = await Promise.all(departments.map(no => read({ [shops]: [no] })))
  return schemes.map(ownScheme).reduce(merge)
}
