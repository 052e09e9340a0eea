import type { MetadataModel } from '@/core/metadata/models'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'

/** Models of the configuration, reduced to what some shops or departments use. `null` if they use nothing of a model. */
export type Scheme = Record<string, unknown>

/**
 * The shops or departments whose configuration is wanted: a list of shop ids, or lists of department numbers. The key of such a
 * list is a shop id, or several ids such as "3,5".
 */
export type ShopSpec = readonly Id[] | Record<string, string[]>

/** Returns a `ShopSpec` for departments of a shop. If the shop is unknown, only the merchant's default scheme applies. */
export const departmentsOfShop = (shopId: Id | undefined, departments: string[]): Record<string, string[]> => ({
  [shopId ?? 'none']: departments,
})

interface Item {
  id?: Id | string
  no?: string
  code?: string
}

const isList = (value: unknown): value is Item[] => Array.isArray(value)
const keyOf = ({ code, no, id }: Item) => code ?? no ?? id

const removeDuplicates = (items: readonly Item[]) => [...new Map([...items].reverse().map(item => [keyOf(item), item])).values()].reverse()

function mergeSchemes(some: Scheme, more: Scheme): Scheme {
  const merged = { ...some }
  for (const [model, items] of Object.entries(more)) {
    const held = some[model]
    merged[model] = isList(items) && isList(held) ? removeDuplicates([...items, ...held]) : (items ?? held)
  }
  return merged
}

/** Returns a department's own scheme, or the merchant's if it has none. */
export function ownScheme({ defaultScheme, originScheme: _, ...own }: Scheme) {
  return Object.keys(own).length ? own : ((defaultScheme ?? {}) as Scheme)
}

/** Loads models, reduced to what some shops or departments use. If there are several departments, their schemes are combined. */
export async function readScheme(wanted: readonly MetadataModel[], spec: ShopSpec): Promise<Scheme> {
  const read = (departments: Record<string, string[]>): Promise<Scheme> => metadata.get(wanted, { shops: [], departments })
  if (Array.isArray(spec)) return metadata.get(wanted, { shops: spec as Id[] })
  const [[shops, departments] = ['', []]] = Object.entries(spec as Record<string, string[]>)
  if (departments.length < 2) return read(spec as Record<string, string[]>)
  const schemes = await Promise.all(departments.map(no => read({ [shops]: [no] })))
  return schemes.map(ownScheme).reduce(mergeSchemes)
}
