import { computed, ref, shallowRef, watch } from 'vue'
import { findCustomersByMaskedMobile, getCouponShops, getGroupCoupon, redeemGroupCoupon } from '../calls/group-coupons'
import { moneyMultiply, moneySubtract } from '@/core/format/money'
import { useModel } from '@/core/metadata/use-model'
import type { Customer } from '@/core/records/customer'
import type { GroupCoupon } from '../records/group-coupon'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'

const notFound = '未查询到券码信息，请检查核销门店是否正确'

/** Returns whether all units of the coupon have to be redeemed together (次卡). */
const isTimesCard = ({ avgNum = 1 }: GroupCoupon) => avgNum > 1

/** Finds the customers whose mobile number fits the buyer's masked number. */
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
  /** Called after the coupon was redeemed. `isHeld` tells whether a bill for it waits at the cashier. */
  onDone: (isHeld: boolean) => void
}

/** Redeems a group-buy coupon, only once even if a response is lost. */
export function useRedemption({ code: scanned, shopId: pageShopId, onDone }: Options) {
  const code = scanned.replace(/\s/g, '')
  const shops = useModel('shop')
  const chosenShopId = ref(pageShopId)
  const shopId = computed(() => chosenShopId.value ?? shops.value[0]?.id)
  const shop = computed(() => shops.value.find(({ id }) => id === shopId.value))

  const { answer, failure, loading, load } = useLatest(async (atShop: Id) => {
    const { shopList } = await getCouponShops().then(contentOf)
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
  watch(answer, now => {
    count.value = now?.coupon && isTimesCard(now.coupon) ? now.coupon.leaveNum : 1
    buyerId.value = buyers.value[0]?.id
  })

  const figures = computed(() => {
    if (!coupon.value) return undefined
    const total = moneyMultiply(coupon.value.price, count.value)
    const discount = moneyMultiply(coupon.value.shopDiscountAmount ?? 0, count.value)
    const isDeducted = useModel('merchantConfig').value[0]?.writeOffType === 'SUBTRACT_COUPON'
    return { total, discount, collected: isDeducted ? moneySubtract(total, discount) : total }
  })

  /** The last request if it had no response. It may have redeemed the coupon. */
  const unanswered = shallowRef<{ leaveNum: number; isHolding: boolean }>()

  /**
   * Returns whether the request without a response has redeemed the coupon, and tells the user. It has if fewer units
   * are left than before.
   */
  async function checkOutcome() {
    const { leaveNum, isHolding } = unanswered.value!
    const reply = await whileLoading(getGroupCoupon({ doymetCode: code, shopId: shopId.value! }), '正在查询核销结果')
    // The server answers `COUPON_USED` if no units are left. After any other error, the result is still unknown.
    const left = reply.code === 'COUPON_USED' ? 0 : contentOf(reply)?.leaveNum
    if (left === undefined) throw { message: notFound }
    unanswered.value = undefined
    if (left === leaveNum) {
      message.error('核销未成功，请重试')
      return false
    }
    message.showToast({ title: isHolding ? '核销成功，请在收银台确认是否已挂单' : '核销成功' })
    onDone(false)
    return true
  }

  /**
   * Redeems the coupon. With `isHolding`, the server also creates a bill that waits at the cashier. If there is no
   * response, loads the coupon to find out whether it was redeemed. Returns whether it was.
   */
  async function redeem(isHolding: boolean) {
    const { doymetCode, mopCode, leaveNum } = coupon.value!
    const request = { doymetCode, mopCode, leaveNum, count: count.value, shopId: shopId.value!, customerId: buyerId.value }
    const reply = await whileLoading(redeemGroupCoupon({ ...request, ...(isHolding && { optType: 'WRITEOFF_BILL' as const }) })).catch(
      () => undefined,
    )
    if (!reply) {
      unanswered.value = { leaveNum, isHolding }
      return checkOutcome()
    }
    const isHoldRefused = reply.code === 'DOYMET_BILL_ERROR'
    if (!isHoldRefused) contentOf({ ...reply, message: reply.message || '核销失败' })
    const isHeld = isHolding && !isHoldRefused && !!reply.content?.billId
    if (isHolding && !isHeld) message.error('核销成功，但挂单失败')
    else if (!isHolding) message.showToast({ title: '核销成功', icon: 'success' })
    if (isHeld || !isHolding || leaveNum === request.count) onDone(isHeld)
    else await reload()
    return true
  }

  const { save, saving } = useSave((isHolding: boolean) => (unanswered.value ? checkOutcome() : redeem(isHolding)))

  const isRegistering = ref(false)
  /** Redeems the coupon and creates a bill. If no buyer is selected, opens the registration first. */
  function redeemAndHold() {
    if (buyerId.value || unanswered.value) return save(true)
    isRegistering.value = true
  }
  /** Selects the customer who has just been registered as the buyer, redeems the coupon and creates a bill. */
  function redeemForNewCustomer(customer: Customer) {
    registered.value = customer
    buyerId.value = customer.id
    return save(true)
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
    redeemAndHold,
    redeemForNewCustomer,
    redeemOnly: () => save(false),
    saving,
    unanswered,
  }
}
