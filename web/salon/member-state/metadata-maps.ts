import type { Models } from '@/core/metadata/models'

/** The fields that customer pages read of any configuration record. */
export interface MapItem {
  id?: number | string
  no?: string
  code?: string
  name?: string
  shopId?: number
  [field: string]: unknown
}

type Table = Record<string, MapItem>
type Lists = Record<string, MapItem[]>

/**
 * Models with lookup tables: `shop_MAP` has the shops by id, `tag_MAP_TYPECODE` the tags by type, `user_MAP_12` the
 * employees of shop 12.
 */
export type MetadataMaps = Omit<Models, 'user'> & {
  [model: string]: unknown
  [table: `${string}_MAP`]: Table | undefined
  [table: `${string}_MAP_TYPECODE`]: Lists | undefined
  service_MAP_NO?: Table
}

type KeyOf = (item: MapItem) => unknown

const byCode: KeyOf = ({ code }) => code
const byShop: KeyOf = ({ shopId = -1, no }) => `${shopId}-${no}`

/** The keys of the tables. The default is the id. */
const keys: Record<string, KeyOf> = {
  user: ({ shopId = -1, no }) => `${shopId}_${no}`,
  tagType: byCode,
  tag: byCode,
  classify: byCode,
  classifyType: byCode,
  actionType: byCode,
  source: byCode,
  department: ({ no }) => no,
  position: byShop,
  shopModule: byShop,
  weComTagGroup: ({ weGroupId }) => weGroupId,
  weComTag: ({ weTagId }) => weTagId,
}

const groups: Record<string, KeyOf> = {
  classify: ({ typeCode }) => typeCode,
  tag: ({ typeCode }) => typeCode,
  weComTag: ({ weGroupId }) => weGroupId,
}

/** Removes items with the same key as an earlier one. */
export function firstOfEach<Item>(items: readonly Item[], keyOf: (item: Item) => unknown) {
  const firsts = new Map<unknown, Item>()
  for (const item of items) if (!firsts.has(keyOf(item))) firsts.set(keyOf(item), item)
  return [...firsts.values()]
}

const tableOf = (items: readonly MapItem[], keyOf: KeyOf): Table =>
  Object.fromEntries(items.map(item => [String(keyOf(item)), item]))

function listsOf(items: readonly MapItem[], keyOf: KeyOf) {
  const lists: Lists = {}
  for (const item of items) (lists[String(keyOf(item))] ??= []).push(item)
  return lists
}

/** Adds the lookup tables to models. */
export function convertMetadata(models: object): MetadataMaps {
  const maps: Record<string, unknown> = { ...models }
  for (const [model, items] of Object.entries(models) as [string, MapItem[] | undefined][]) {
    if (!Array.isArray(items)) continue
    maps[`${model}_MAP`] = tableOf(items, keys[model] ?? (({ id }) => id))
    if (groups[model]) maps[`${model}_MAP_TYPECODE`] = listsOf(items, groups[model])
    if (model === 'service') maps.service_MAP_NO = tableOf(items, ({ no }) => no)
    if (model !== 'user') continue
    const working = listsOf(items.filter(({ status }) => status === 'NORMAL'), ({ shopId = -1 }) => shopId)
    for (const [shop, users] of Object.entries(working)) maps[`user_MAP_${shop}`] = users
  }
  return maps as MetadataMaps
}
