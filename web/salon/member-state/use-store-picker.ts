import { reactive, ref, shallowRef } from 'vue'
import { isShopOwner } from '@/core/metadata/roles'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import { myFriends, type OrgDefaults, type OrgLists, type OrgSelection } from '../org-selector/org-lists'
import { shopsFor } from '../shop-bar/start-selection'
import type { MapItem, MetadataMaps } from './metadata-maps'

/**
 * The choice of a shop on a page that can also show the user's own WeCom friends. `storeData` has the props of an `org-
 * selector`.
 */
export function useStorePicker(onChange: () => void) {
  const showStore = ref(false)
  const storeData = reactive({
    title: '',
    show: false,
    data: {} as OrgLists,
    canCancel: true,
    empCheckMore: true,
    nodeKey: 'no',
  })
  const currentShop = shallowRef<MapItem>({})
  const defaultData = ref<OrgDefaults>({ shop: [], department: [], user: [] })
  let maps: Partial<MetadataMaps> = {}

  return {
    showStore,
    storeData,
    currentShop,
    defaultData,

    initStore(options: Partial<typeof storeData>) {
      Object.assign(storeData, options)
      onChange()
    },

    /** Shop owners choose only between their shop and their friends. */
    popStore(known: Partial<MetadataMaps>, user?: SignedInUser) {
      maps = known
      showStore.value = true
      if (!isShopOwner(user?.managerRole)) return
      storeData.data.shop = storeData.data.shop?.filter(({ id }) => id === user.shopId)
    },

    close: () => void (storeData.show = false),

    sendValue(selection: OrgSelection, then?: (selection: OrgSelection) => void) {
      const [id] = selection.shop
      if (id === undefined) return
      currentShop.value = id === myFriends.id ? myFriends : (maps.shop_MAP?.[id] ?? {})
      then?.(selection)
      onChange()
    },

    /** Offers the shops assigned to the user. */
    initStoreData({ shop, position }: Partial<MetadataMaps>) {
      storeData.data.shop = shopsFor(shop as Shop[] | undefined, metadata.getShopAssigned())
      storeData.data.position = position ?? []
    },
  }
}
