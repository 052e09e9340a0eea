import { computed, ref, shallowRef, watch } from 'vue'
import { confirm } from '@/runtime/confirm'
import { findCustomersByMaskedMobile, getCouponShops, getGroupCoupon, redeemGroupCoupon } from '../calls/group-coupons'
import { moneyMultiply, moneySubtract } from '@/core/format/money'
import { useModel } from '@/core/metadata/use-model'
import type { Customer } from '@/core/records/customer'
import type { CouponRedemption, GroupCoupon } from '../records/group-coupon'
import { contentOf } from '@/core/request/content-of'
import { sendIrrevocable } from '@/core/request/send-irrevocable'
import { createRequestId } from '@/core/request/send-once'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'

const notFound = '未查询到券码信息，请检查核销门店是否正确'

/** Whether all units of the coupon have to be redeemed together. */
const isTimesCard = ({ avgNum = 1 }: GroupCoupon) => avgNum > 1

async function findBuyers({ filetMobile }: GroupCoupon): Promise<Customer[]> {
  const [mobilePrefix, mobileSuffix] = filetMobile?.split(/\D+/) ?? []
  if (!mobilePrefix || !mobileSuffix) return []
  return findCustomersByMaskedMobile({ mobilePrefix, mobileSuffix })
    .then(contentOf)
    .catch(() => [])
}

interface Options {
  code: string
  shopId?: Id
  /**
   * Called after the coupon was redeemed. Not called if the bill couldn't be created and the coupon has units left, so that the user can
   * redeem another unit.
   */
  onDone: () => void
}

/** Loads a group-buy coupon of another platform, and redeems it. */
export function useRedemption({ code: scanned, shopId: pageShopId, onDone }: Options) {
  const code = scanned.replace(/\s/g, '')
  /**
   * Identifies this scan, so that a repeated request isn't taken for a new redemption. If the user scans the same coupon again, the app
   * shows what is left of the coupon, and redeeming it then counts as a new redemption.
   */
  const scanId = createRequestId()
  const shops = useModel('shop')
  const chosenShopId = ref(pageShopId)
  const shopId = computed(() => chosenShopId.value ?? shops.value[0]?.id)
  const shop = computed(() => shops.value.find(({ id }) => id === shopId.value))

  const { answer, failure, loading, load } = useLatest(async (atShop: Id) => {
    // Also loads the merchant's configuration, which determines the amount to collect.
    const [{ shopList }] = await Promise.all([getCouponShops().then(contentOf), metadata.get(['merchantConfig'])])
    if (!shopList.some(each => each.shopId === atShop)) return { isBound: false }
    const found = await getGroupCoupon({ doymetCode: code, shopId: atShop }).then(contentOf)
    if (!found) throw { message: notFound }
    return { isBound: true, coupon: found, buyers: await findBuyers(found) }
  })
  const reload = () => shopId.value && load(shopId.value)
  watch(shopId, reload, { immediate: true })

  const coupon = computed(() => answer.value?.coupon)
  const count = ref(1)
  const registered = shallowRef<Customer>()
  const buyers = computed(() => [...(registered.value ? [registered.value] : []), ...(answer.value?.buyers ?? [])])
  const buyerId = ref<Id>()
  watch(answer, (now, before) => {
    if (now?.coupon?.leaveNum !== before?.coupon?.leaveNum) count.value = now?.coupon && isTimesCard(now.coupon) ? now.coupon.leaveNum : 1
    // Keeps the user's choice if the coupon was only loaded again.
    if (!before?.coupon) buyerId.value = buyers.value[0]?.id
  })

  const figures = computed(() => {
    if (!coupon.value) return undefined
    const total = moneyMultiply(coupon.value.price, count.value)
    const discount = moneyMultiply(coupon.value.shopDiscountAmount ?? 0, count.value)
    const isDeducted = useModel('merchantConfig').value[0]?.writeOffType === 'SUBTRACT_COUPON'
    return { total, discount, collected: isDeducted ? moneySubtract(total, discount) : total }
  })

  /**
   * Redeems the coupon. With `withBill`, the server also creates a bill, which the cashier completes later. If only the bill fails, shows
   * an error and returns `true`.
   */
  async function redeem(withBill: boolean) {
    const { doymetCode, mopCode, leaveNum } = coupon.value!
    const sent: CouponRedemption = {
      doymetCode,
      mopCode,
      leaveNum,
      count: count.value,
      shopId: shopId.value!,
      customerId: buyerId.value,
      optType: withBill ? 'WRITEOFF_BILL' : undefined,
    }
    const thing = ['group coupon', scanId, doymetCode, mopCode, sent.count]
    const reply = await whileSaving(sendIrrevocable(thing, requestId => redeemGroupCoupon(sent, undefined, requestId)))
    // "ALREADY_DONE" means that the first try has redeemed the coupon, but had no answer. Closes the sheet, so that a further tap doesn't
    // redeem another unit.
    if (reply.code === 'ALREADY_DONE') onDone()
    // This error only concerns the bill: the coupon has been redeemed.
    const isRedeemedOnly = reply.code === 'DOYMET_BILL_ERROR'
    const hasBill = !isRedeemedOnly && !!contentOf({ ...reply, message: reply.message || '核销失败' })?.billId
    if (hasBill || !sent.optType || leaveNum === sent.count) onDone()
    else await reload()
    // Shows the result even if the user has closed the sheet meanwhile: without it, the user might redeem the coupon again. This comes last,
    // because the loading indicator would hide the message.
    if (hasBill) void confirm({ content: '挂单成功，请在收银台查看', showCancel: false, confirmText: '知道啦' })
    else if (sent.optType) message.error('核销成功，但挂单失败')
    else message.showToast({ title: '核销成功', icon: 'success' })
    return true
  }
  const { save: sendRedemption, saving } = useSave(redeem)

  /**
   * Redeems the coupon, and returns whether this succeeded. If the server refuses, loads the coupon again, because a colleague may have
   * redeemed it.
   */
  async function save(withBill: boolean) {
    const isRedeemed = await sendRedemption(withBill)
    if (!isRedeemed) await reload()
    return isRedeemed
  }

  const isRegistering = ref(false)
  function redeemWithBill() {
    if (buyerId.value) return save(true)
    isRegistering.value = true
  }
  function chooseRegistered(customer: Customer) {
    registered.value = customer
    buyerId.value = customer.id
  }

  return {
    shopId,
    shop,
    chooseShop: (id: Id) => (chosenShopId.value = id),
    answer,
    failure,
    loading,
    reload,
    coupon,
    count,
    figures,
    isTimesCard: computed(() => !!coupon.value && isTimesCard(coupon.value)),
    buyers,
    buyerId,
    isRegistering,
    redeemWithBill,
    chooseRegistered,
    redeemOnly: () => save(false),
    saving,
  }
}
