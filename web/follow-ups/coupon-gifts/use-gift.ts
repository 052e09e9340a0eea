import { sendCustomerCoupons } from '@/core/calls/coupons'
import type { Coupon } from '@/core/records/coupon'
import { sendIrrevocable } from '@/core/request/send-irrevocable'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { rememberPlace } from '@/runtime/layers'
import { listGiftedCoupons, type Gift } from './gift'

/** The chat in which the customer gets a message about the coupons. */
interface ChatAddress {
  shopId: Id
  toWxId: string
  shopWechatId: Id | ''
  schemeUrl: string
}

export function useGift() {
  let isPlaceOpen = () => true
  const { save, saving } = useSave(
    async (customerId: Id, gift: Gift, offered: Coupon[], chat?: ChatAddress, onGiven?: () => unknown) => {
      const coupons = listGiftedCoupons(gift, offered)
      // The list is empty if a chosen pack contains a coupon that is no longer offered.
      if (!coupons.length) throw { message: '操作请求失败' }
      const given = coupons.map(({ coupon, num, couponPackId }) => [coupon.id, num, couponPackId])
      isPlaceOpen = rememberPlace()
      const reply = await sendIrrevocable(
        ['coupons', customerId, given],
        requestId => sendCustomerCoupons({ customerId, optType: 'SEND', coupons, ...chat }, undefined, requestId),
        '再赠送一次',
      )
      if (reply.code === 'SUCCESS') onGiven?.()
      return reply
    },
    // Shows no message after the user has left, because it would seem to be about the next to-do.
    () => isPlaceOpen() && message.showToast({ title: '赠送成功' }),
  )
  return {
    saving,
    giveCoupons: save,
  }
}
