import { computed, reactive } from 'vue'
import { getCouponPacks, getCoupons } from '@/core/calls/coupons'
import { getNow } from '@/core/format/clock'
import type { Coupon, CouponPack } from '@/core/records/coupon'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import type { Gift } from './gift'

function useSelection<Item extends { id: Id }>(offered: () => readonly Item[]) {
  const ids = reactive(new Set<Id>())
  return {
    has: (id: Id) => ids.has(id),
    toggle: (id: Id) => void (ids.delete(id) || ids.add(id)),
    items: computed(() => offered().filter(({ id }) => ids.has(id))),
  }
}

/** Loads the coupons and coupon packs that employees can give away, and holds the user's selection. */
export function useCoupons() {
  const now = getNow()
  const allCoupons = useLatest(() => getCoupons().then(contentOf))
  const allPacks = useLatest(() => getCouponPacks().then(contentOf))
  void allCoupons.load()
  void allPacks.load()

  const canGive = ({ isAllowSend }: Coupon | CouponPack) => isAllowSend === 'Y'
  /** Whether a coupon hasn't expired. Always `true` if its validity only begins when it is given to a customer. */
  const isValid = ({ validType, invalidEndTime = now }: Coupon) => validType !== 'FIXED' || invalidEndTime >= now
  const coupons = computed(() => (allCoupons.answer.value ?? []).filter(coupon => canGive(coupon) && isValid(coupon)))
  // Leaves out packs that contain a coupon that can't be given, because the server rejects them.
  const packs = computed(() =>
    (allPacks.answer.value ?? []).filter(
      pack =>
        canGive(pack) && pack.coupons?.length && pack.coupons.every(({ couponId }) => coupons.value.some(({ id }) => id === couponId)),
    ),
  )

  const chosenCoupons = useSelection(() => coupons.value)
  const chosenPacks = useSelection(() => packs.value)
  return {
    coupons: { ...allCoupons, offered: coupons, chosen: chosenCoupons },
    // Which packs are offered is only known when the coupons have loaded, too.
    packs: {
      loading: computed(() => allPacks.loading.value || allCoupons.loading.value),
      failure: computed(() => allPacks.failure.value || allCoupons.failure.value),
      load: () => Promise.all([allPacks.load(), allCoupons.load()]),
      offered: packs,
      chosen: chosenPacks,
    },
    gift: computed((): Gift => ({ coupons: chosenCoupons.items.value, packs: chosenPacks.items.value })),
  }
}
