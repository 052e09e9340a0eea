import type { MetadataModel, ModelData, Models } from '@/core/metadata/models'
import { pickSchemeItems } from '@/core/metadata/scope'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'

/** Departments of a shop, for `metadata.get`. If the shop is unknown, only the merchant's default scheme applies. */
export const departmentsOfShop = (shopId: Id | undefined, departments: readonly string[]): Record<string, readonly string[]> => ({
  [shopId ?? 'none']: departments,
})

interface Item {
  id?: Id | string
  no?: string
  code?: string
}

const keyOf = ({ code, no, id }: Item) => code ?? no ?? id

const removeDuplicates = (items: readonly Item[]) => [...new Map([...items].reverse().map(item => [keyOf(item), item])).values()].reverse()

/**
 * Loads the records of some models that departments of a shop use. A model that a department's scheme doesn't name comes from the
 * merchant's default scheme, which also applies without departments.
 */
export async function readScheme<Model extends MetadataModel>(wanted: readonly Model[], shopId: Id | undefined, departments: string[]) {
  const groups = departments.length ? departments.map(no => [no]) : [[]]
  const read = (group: string[]) => metadata.get(wanted, { shops: [], departments: departmentsOfShop(shopId, group) })
  const schemes = (await Promise.all(groups.map(read))).reverse()
  const recordsOf = (model: Model) =>
    removeDuplicates(schemes.flatMap(scheme => pickSchemeItems(model, scheme) as ModelData<Model> & Item[]))
  return Object.fromEntries(wanted.map(model => [model, recordsOf(model)])) as Required<Models<Model>>
}
