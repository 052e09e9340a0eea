import { sendCustomerCoupons } from '@/core/calls/coupons'
import type { Coupon } from '@/core/records/coupon'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { listGiftedCoupons, toGiftRecord, type Gift } from './gift'

/** Gifts for which a success message was shown, each as a JSON text of the customer's id and the chosen coupons. */
const reportedGifts = new Set<string>()

/** Gives coupons to a customer, only once even if a response is lost. */
export function useCouponGift() {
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

  /** Resolves with whether the customer has received the coupons. */
  async function giveCoupons(customerId: Id, gift: Gift, offered: Coupon[]) {
    if (!(await save(customerId, gift, offered))) return false
    message.showToast({ title: '赠送成功' })
    return true
  }

  return { saving, giveCoupons }
}
