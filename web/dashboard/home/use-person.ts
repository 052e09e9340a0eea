import { computed, ref, shallowRef, watch } from 'vue'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { message, metadata, session } from '@/core/services'
import { positionOf } from '@/core/session/role'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

export const roleIsGone = '亲，未找到该角色，它可能已经被管理员删除'

/** The user of home, with role and shops. Stored data shows at once. */
export function usePerson() {
  const user = shallowRef<SignedInUser>(metadata.getMuser())
  /** The user's own shop; for head office the assigned ones, or all. */
  const shops = shallowRef<Shop[]>([])
  /** The shop that the sections show, or -1. */
  const shopId = ref<Id>(user.value.shopId ?? -1)
  const level = computed(() => user.value.levels?.find(({ positionNo }) => positionNo === user.value.managerRole))

  const { failure, load, refresh } = useLatest(async () => {
    // If the storage was full, the user may be missing although there is a session.
    if (!metadata.getMuser().id) return session.endSession('信息有误, 请重新登录')
    const known = await metadata.getUser()
    forgetLostPosition(known)
    user.value = known
    const { shop = [] } = await metadata.get(['shop'])
    if (known.shopId) {
      shops.value = shop.filter(({ id }) => id === known.shopId)
      shopId.value = known.shopId
    } else {
      const assigned = metadata.getShopAssigned()
      shops.value = assigned.length ? shop.filter(({ id }) => assigned.includes(id)) : shop
      if (!shops.value.some(({ id }) => id === shopId.value)) shopId.value = assigned[0] ?? shops.value[0]?.id ?? -1
      user.value = { ...known, shopAssigned: shops.value.map(({ id }) => id) }
    }
    if (!known.status) throw new Error('The staff record was refused')
  })

  watch(() => metadata.getMuser(), ({ id, avatar, shopId, managerRole }) => {
    const { value: shown } = user
    if (id !== shown.id) return
    // The user may have been moved to another shop or position since the last sign-in.
    if ((shopId || 0) !== (shown.shopId || 0) || managerRole !== shown.managerRole) void refresh()
    else if (avatar !== shown.avatar) user.value = { ...shown, avatar }
  })

  return { user, level, shops, shopId, failure, load }
}

/** Tells the user if the last used position has been removed, and remembers the current one. */
function forgetLostPosition(user: SignedInUser) {
  const { id, levels } = user
  const last = session.lastChoice.read()
  const isHers = last.userId === undefined || last.userId === id
  if (!isHers || !last.positionNo || levels?.some(({ positionNo }) => positionNo === last.positionNo)) return
  message.showToast({ title: roleIsGone })
  session.lastChoice.remember({ ...last, positionNo: positionOf(user) })
}
