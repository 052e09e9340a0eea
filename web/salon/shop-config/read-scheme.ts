import type { MetadataModel, ModelData, Models } from '@/core/metadata/models'
import { pickSchemeItems } from '@/core/metadata/scope'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'

/**
 * Returns the option `departments` of `metadata.get` for departments of one shop. If the shop is unknown, only the merchant's default
 * configuration applies.
 */
export const departmentsOfShop = (shopId: Id | undefined, departments: readonly string[]): Record<string, readonly string[]> => ({
  [shopId ?? 'none']: departments,
})

interface Item {
  id?: Id | string
  no?: string
  code?: string
}

const keyOf = ({ code, no, id }: Item) => code ?? no ?? id

/** Keeps only the first of several records with the same code, number or id. */
const removeDuplicates = (items: readonly Item[]) => [...new Map([...items].reverse().map(item => [keyOf(item), item])).values()].reverse()

/**
 * Returns, for each model in `wanted`, the records that at least one of the shop's `departments` uses, such as services. A department uses
 * the records in its "scheme" and, for models that its scheme doesn't contain, the merchant's default records.
 */
export async function readScheme<Model extends MetadataModel>(wanted: readonly Model[], shopId: Id | undefined, departments: string[]) {
  const groups = departments.length ? departments.map(no => [no]) : [[]]
  const read = (group: string[]) => metadata.get(wanted, { shops: [], departments: departmentsOfShop(shopId, group) })
  const schemes = (await Promise.all(groups.map(read))).reverse()
  const recordsOf = (model: Model) =>
    removeDuplicates(schemes.flatMap(scheme => pickSchemeItems(model, scheme) as ModelData<Model> & Item[]))
  return Object.fromEntries(wanted.map(model => [model, recordsOf(model)])) as Required<Models<Model>>
}
