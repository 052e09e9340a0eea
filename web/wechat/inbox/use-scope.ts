import { computed, shallowRef } from 'vue'
import type { Models } from '@/core/metadata/models'
import { isHeadOffice, servesCustomers, worksAlone } from '@/core/metadata/roles'
import { once } from '@/core/once'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { bus } from '@/runtime/bus'
import { shopsFor, startSelection, type ShopBarSelection } from '@/salon/shop-bar/start-selection'

const isInUse = (record: object) => !('status' in record) || record.status === 'NORMAL'

/**
 * Holds the shop, department and employees whose chats the inbox shows. They are empty until `start` has loaded the user and the
 * configuration.
 */
export function useScope(openedShopId: () => Id | undefined) {
  const models = shallowRef<Models<'shop' | 'department' | 'position' | 'user'>>({})
  const user = shallowRef<SignedInUser>({})
  const selection = shallowRef<ShopBarSelection>()
  const shopId = computed(() => selection.value?.shop[0]?.id)

  async function loadModelsAndUser() {
    const [{ shop = [], department = [], position, user: staff = [] }, person] = await Promise.all([
      metadata.get(['shop', 'department', 'position', 'user']),
      metadata.getUser(),
    ])
    models.value = { shop: shop.filter(isInUse), department: department.filter(isInUse), position, user: staff.filter(isInUse) }
    user.value = person
    selection.value = initialSelection(openedShopId() || undefined)
  }

  /**
   * Returns the selection to start with: the shop `wanted` or, by default, the user's own shop. If the user is an adviser, the adviser is
   * also selected as employee.
   */
  function initialSelection(wanted?: Id): ShopBarSelection {
    const assigned = metadata.getShopAssigned()
    const shops = shopsFor(models.value.shop, assigned)
    const { managerRole, shopId: ownShop } = user.value
    const canStart = isHeadOffice(managerRole) || shops.some(({ id }) => id === (wanted ?? ownShop))
    const selected = canStart ? startSelection({ shops, assigned, user: user.value, wanted }) : undefined
    return selected ?? { shop: [], department: [], user: [] }
  }

  /** Loads the configuration and the user. Each request waits for this, so that retrying the request also retries the loading. */
  const start = once(loadModelsAndUser)

  /** Also makes the home page count the unread messages of the selected shop. */
  function changeSelection(chosen: ShopBarSelection) {
    selection.value = chosen
    if (shopId.value) bus.emit('changeWechatShop', shopId.value)
  }

  /** Parameters for requests. Advisers and beauticians see the chats of their own customers unless they choose colleagues. */
  const query = computed(() => {
    const { managerRole, no } = user.value
    const chosen = (selection.value?.user ?? []).flatMap(each => each.no ?? [])
    const isOwn = servesCustomers(managerRole)
    const nos = chosen.length || !isOwn || !no ? chosen : [no]
    // The server expects 0 if no shop is selected.
    return { shopId: shopId.value ?? 0, userNos: nos.join(',') || null, departmentNo: selection.value?.department[0]?.no ?? null }
  })

  /** Whether the user can only see the default employees. */
  const isFixed = computed(() => worksAlone(user.value))

  return { models, user, selection, shopId, query, isFixed, start, changeSelection, initialSelection }
}
