import { computed, ref, shallowRef, watch } from 'vue'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { message, metadata, session } from '@/core/services'
import { positionOf } from '@/core/session/role'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

export const roleNotFound = '亲，未找到该角色，它可能已经被管理员删除'

/**
 * Returns the signed-in user and the shops that the user can choose. Until `load` has finished, `user` is the record that is stored on the
 * phone.
 */
export function useCurrentUser() {
  const user = shallowRef<SignedInUser>(metadata.getMuser())
  /** Shops that the user can choose: the user's own or, for head office, the assigned shops (by default all). `undefined` until loaded. */
  const shops = shallowRef<Shop[]>()
  /** Whether the user belongs to the head office of a merchant that has no shops yet. */
  const isWithoutShop = computed(() => !user.value.shopId && shops.value?.length === 0)
  const shopId = ref<Id | undefined>(user.value.shopId || undefined)
  const level = computed(() => user.value.levels?.find(({ positionNo }) => positionNo === user.value.managerRole))

  const { failure, load, loadUnlessRunning } = useLatest(async () => {
    // Signs the user out if the stored user is missing. That can happen when the phone's storage was full.
    if (!metadata.getMuser().id) return session.endSession('信息有误, 请重新登录')
    const known = await metadata.getUser()
    replaceRemovedPosition(known)
    user.value = known
    const { shop = [] } = await metadata.get(['shop'])
    if (known.shopId) {
      shops.value = shop.filter(({ id }) => id === known.shopId)
      shopId.value = known.shopId
    } else {
      const assigned = metadata.getShopAssigned()
      const offered = assigned.length ? shop.filter(({ id }) => assigned.includes(id)) : shop
      shops.value = offered
      if (!offered.some(({ id }) => id === shopId.value)) shopId.value = assigned[0] ?? offered[0]?.id
      user.value = { ...known, shopAssigned: offered.map(({ id }) => id) }
    }
    if (!known.status) throw new Error('The staff record was refused')
  })

  watch(
    () => metadata.getMuser(),
    ({ id, avatar, shopId, managerRole }) => {
      const { value: shown } = user
      if (id !== shown.id) return
      if ((shopId || 0) !== (shown.shopId || 0) || managerRole !== shown.managerRole) void loadUnlessRunning()
      else if (avatar !== shown.avatar) user.value = { ...shown, avatar }
    },
  )

  return { user, level, shops, isWithoutShop, shopId, failure, load }
}

/** If the position of the user's last sign-in has been removed, shows an error, and stores the current position for the next sign-in. */
function replaceRemovedPosition(user: SignedInUser) {
  const { id, levels } = user
  const last = session.lastChoice.read()
  const isOwnChoice = last.userId === undefined || last.userId === id
  if (!isOwnChoice || !last.positionNo || levels?.some(({ positionNo }) => positionNo === last.positionNo)) return
  message.error(roleNotFound)
  session.lastChoice.remember({ ...last, positionNo: positionOf(user) })
}
