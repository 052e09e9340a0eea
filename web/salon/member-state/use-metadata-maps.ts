import { ref, shallowRef } from 'vue'
import type { MetadataModel } from '@/core/metadata/models'
import { metadata as store } from '@/core/services'
import type { Id, SignedInUser } from '@/core/wire'
import { convertMetadata, firstOfEach, type MapItem, type MetadataMaps } from './metadata-maps'

/** What customer pages need of the configuration; the last two only merchants with WeCom have. */
const models = [
  'shop', 'user', 'userGroup', 'department', 'tagType', 'tag', 'classify', 'classifyType', 'actionType',
  'customerRemark', 'profileSet', 'customerConfig', 'source', 'shopModule', 'cardType', 'goods', 'pack', 'service',
  'position', 'propertyType', 'weComTagGroup', 'weComTag',
] as MetadataModel[]

/** Models as some shops or departments may use them; null where they may use nothing of one. */
export type Scheme = Record<string, unknown>

/** Ids of shops, or under such ids ("3,5") the numbers of departments. */
type ShopSpec = readonly Id[] | Record<string, string[]>

interface ShopSelection {
  shop?: readonly (Id | string | { id: Id | string })[]
  department?: readonly { no: string }[]
}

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
function ownScheme({ defaultScheme, originScheme: _, ...own }: Scheme) {
  return Object.keys(own).length ? own : ((defaultScheme ?? {}) as Scheme)
}

/** A page's configuration with its tables, and what the chosen shops may use of it. */
export function useMetadataMaps() {
  const uInfo = shallowRef<SignedInUser>({})
  const metadata = shallowRef<Partial<MetadataMaps>>({})
  const scheme = ref<Scheme>({})
  let latest = 0

  async function getMetadata() {
    const got = await store.get(models)
    return got && convertMetadata(got)
  }

  const readDepartments = (departments: Record<string, string[]>): Promise<Scheme> =>
    store.get(models, { shops: [], departments })

  async function readScheme(wanted: readonly MetadataModel[], spec: ShopSpec): Promise<Scheme> {
    if (Array.isArray(spec)) return store.get(wanted, { shops: spec as Id[] })
    const [[shops, departments] = ['', []]] = Object.entries(spec as Record<string, string[]>)
    if (departments.length < 2) return readDepartments(spec as Record<string, string[]>)
    const schemes = await Promise.all(departments.map(no => readDepartments({ [shops]: [no] })))
    return schemes.map(ownScheme).reduce(merge)
  }

  /** Hands on the models as some shops or departments may use them. */
  async function useScheme(wanted: readonly MetadataModel[], spec: ShopSpec, take: (scheme: Scheme) => void) {
    const got = await readScheme(wanted, spec).catch(() => undefined)
    if (got) take(got)
  }

  /** Begins anew for other shops: what they call the positions, then what they may use. */
  function changeScheme({ shop, department }: ShopSelection, take: (scheme: Scheme) => void) {
    if (!shop) return
    const mine = ++latest
    const takeIfWanted = (got: Scheme) => mine === latest && take(got)
    const ids = shop.map(each => Number(typeof each === 'object' ? each.id : each))
    const every = (metadata.value.department ?? []).filter(({ shopId }) => ids.includes(shopId!))
    const numbers = (department?.length ? department : every).map(({ no }) => no)
    const positionOf = (no: string) => metadata.value.position_MAP?.[`${ids[0]}-${no}`]
    scheme.value = { positionName: { FIRST: positionOf('FIRST'), SECOND: positionOf('SECOND') } }
    const ofDepartments = ['actionType', 'classifyType', 'profileSet', 'source', 'tagType'] as const
    void useScheme(ofDepartments, { [ids.join()]: numbers }, takeIfWanted)
    void useScheme(['cardType', 'goods', 'pack', 'service'], ids, takeIfWanted)
  }

  return { uInfo, metadata, scheme, getMetadata, convertMetadata, useScheme, changeScheme }
}
