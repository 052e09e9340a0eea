import { computed, ref, shallowRef } from 'vue'
import { getCouponPacks, getCoupons } from '@/core/calls/coupons'
import type { Coupon, CouponPack } from '@/core/records/coupon'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import type { Gift } from './gift'

export interface CouponFilter {
  /** No packs. */
  justCoupon?: boolean
  /** Only those that staff may give away. */
  needFilter?: boolean
  /** Only those that are still valid. */
  filterExpird?: boolean
  selectIds?: readonly Id[]
}

/** The merchant's coupons and packs to choose from. */
export function useCoupons({ justCoupon, needFilter, filterExpird, selectIds = [] }: CouponFilter) {
  const now = metadata.getTs()
  const ticked = ref(new Set<Id>(selectIds))
  const offered = shallowRef<Coupon[]>([])

  const list = useLatest(async () => {
    const [coupons, packs] = await Promise.all([
      getCoupons().then(contentOf),
      justCoupon ? [] : getCouponPacks().then(contentOf),
    ])
    offered.value = coupons ?? []
    const mayGive = ({ isAllowSend }: Coupon | CouponPack) => !needFilter || isAllowSend === 'Y'
    const isValid = ({ validType, invalidEndTime = now }: Coupon) => !filterExpird || validType !== 'FIXED' || invalidEndTime >= now
    const known = new Set(offered.value.map(({ id }) => id))
    const given = offered.value.filter(coupon => mayGive(coupon) && isValid(coupon))
    const isWhole = (pack: CouponPack) => !needFilter || pack.coupons!.every(({ couponId }) => given.some(({ id }) => id === couponId))
    const whole = (packs ?? []).map(pack => ({ ...pack, coupons: (pack.coupons ?? []).filter(({ couponId }) => known.has(couponId)) }))
    return { coupons: given, packs: whole.filter(pack => mayGive(pack) && pack.coupons.length && isWhole(pack)) }
  })
  void list.load()

  const chosen = computed((): Gift => ({
    coupons: list.answer.value?.coupons.filter(({ id }) => ticked.value.has(id)) ?? [],
    packs: list.answer.value?.packs.filter(({ id }) => ticked.value.has(id)) ?? [],
  }))

  return {
    ...list,
    offered,
    ticked,
    chosen,
    toggle: (id: Id) => void (ticked.value.delete(id) || ticked.value.add(id)),
  }
}
