import { computed, reactive } from 'vue'
import { getCouponPacks, getCoupons } from '@/core/calls/coupons'
import type { Coupon, CouponPack } from '@/core/records/coupon'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import type { Gift } from './gift'

function useChoice<Item extends { id: Id }>(offered: () => readonly Item[]) {
  const ids = reactive(new Set<Id>())
  return {
    has: (id: Id) => ids.has(id),
    toggle: (id: Id) => void (ids.delete(id) || ids.add(id)),
    items: computed(() => offered().filter(({ id }) => ids.has(id))),
  }
}

/** The coupons and coupon packs that employees can give away, and which of them are chosen. */
export function useCoupons() {
  const now = metadata.getTs()
  const allCoupons = useLatest(() => getCoupons().then(contentOf))
  const allPacks = useLatest(() => getCouponPacks().then(contentOf))
  void allCoupons.load()
  void allPacks.load()

  const canGive = ({ isAllowSend }: Coupon | CouponPack) => isAllowSend === 'Y'
  const isValid = ({ validType, invalidEndTime = now }: Coupon) => validType !== 'FIXED' || invalidEndTime >= now
  const coupons = computed(() => (allCoupons.answer.value ?? []).filter(coupon => canGive(coupon) && isValid(coupon)))
  // The server refuses a pack if one of its coupons can't be given.
  const packs = computed(() => (allPacks.answer.value ?? []).filter(pack =>
    canGive(pack) && pack.coupons?.length && pack.coupons.every(({ couponId }) => coupons.value.some(({ id }) => id === couponId))))

  const chosenCoupons = useChoice(() => coupons.value)
  const chosenPacks = useChoice(() => packs.value)
  return {
    coupons: { ...allCoupons, offered: coupons, chosen: chosenCoupons },
    packs: { ...allPacks, offered: packs, chosen: chosenPacks },
    gift: computed((): Gift => ({ coupons: chosenCoupons.items.value, packs: chosenPacks.items.value })),
  }
}
