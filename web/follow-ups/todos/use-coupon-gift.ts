import { ref } from 'vue'
import { sendCustomerCoupons } from '@/core/calls/coupons'
import type { CustomerAction } from '@/core/records/action'
import type { Coupon } from '@/core/records/coupon'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { listGiftedCoupons, toGiftRecord, type Gift } from '../coupon-gifts/gift'
import type { TodoResult } from './use-todo-panel'

/** Gifts for which a success message was shown, each as a JSON text of the customer's id and the chosen coupons. */
const reportedGifts = new Set<string>()

/** Gives coupons to the customer of a to-do, and lists them in the to-do. After a lost response, trying again doesn't give them twice. */
export function useCouponGift(
  todo: () => CustomerAction | undefined,
  addResult: (todo: CustomerAction, result: TodoResult) => Promise<unknown>,
) {
  const isOpen = ref(false)

  const { save, saving } = useSave(async (customerId: Id, gift: Gift, offered: Coupon[]) => {
    const coupons = listGiftedCoupons(gift, offered)
    // There are no coupons if a chosen one is no longer offered.
    if (!coupons.length) throw { message: '操作请求失败' }
    const reply = await sendCustomerCoupons({ customerId, optType: 'SEND', coupons })
    const key = JSON.stringify([customerId, toGiftRecord(gift)])
    // After a lost response, the server answers the next attempt with `COUPON_REPEATED`. This counts as success if the user hasn't
    // seen a success yet.
    const isGiven = reply.code === 'SUCCESS' || (reply.code === 'COUPON_REPEATED' && !reportedGifts.has(key))
    if (isGiven) reportedGifts.add(key)
    return isGiven ? { code: 'SUCCESS', content: null } : reply
  })

  async function giveCoupons(gift: Gift, offered: Coupon[]) {
    const target = todo()!
    if (!(await save(target.customerId, gift, offered))) return
    isOpen.value = false
    message.showToast({ title: '赠送成功' })
    await addResult(target, { type: 'COUPON', ext: toGiftRecord(gift) })
  }

  return { isOpen, saving, giveCoupons }
}
