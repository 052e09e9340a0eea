import { ref, shallowRef } from 'vue'
import type { MetadataModel } from '@/core/metadata/models'
import type { SignedInUser } from '@/core/records/staff'
import { metadata as store } from '@/core/services'
import type { Id } from '@/core/wire'
import { convertMetadata, type MetadataMaps } from './metadata-maps'
import { readScheme, type Scheme, type ShopSpec } from './read-scheme'

/** The models that customer pages use. Only merchants with WeCom have the last two. */
const models = [
  'shop', 'user', 'userGroup', 'department', 'tagType', 'tag', 'classify', 'classifyType', 'actionType',
  'customerRemark', 'profileSet', 'customerConfig', 'source', 'shopModule', 'cardType', 'goods', 'pack', 'service',
  'position', 'propertyType', 'weComTagGroup', 'weComTag',
] as MetadataModel[]

interface ShopSelection {
  shop?: readonly (Id | string | { id: Id | string })[]
  department?: readonly { no: string }[]
}

/** The configuration with lookup tables, and what the chosen shops use of it. */
export function useMetadataMaps() {
  const uInfo = shallowRef<SignedInUser>({})
  const metadata = shallowRef<Partial<MetadataMaps>>({})
  const scheme = ref<Scheme>({})
  let latest = 0

  async function getMetadata() {
    const got = await store.get(models)
    return got && convertMetadata(got)
  }

  /** Passes the models, reduced to what some shops or departments use, to `take`. */
  async function useScheme(wanted: readonly MetadataModel[], spec: ShopSpec, take: (scheme: Scheme) => void) {
    const got = await readScheme(wanted, spec).catch(() => undefined)
    if (got) take(got)
  }

  /** Loads names of positions and schemes for other shops. */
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
