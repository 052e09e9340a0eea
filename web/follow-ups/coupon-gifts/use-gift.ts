import { shallowRef } from 'vue'
import { sendCustomerCoupons } from '@/core/calls/coupons'
import { perUser } from '@/core/per-user'
import type { Coupon } from '@/core/records/coupon'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { useSave } from '@/kit/requests/use-save'
import { listGiftedCoupons, type Gift } from './gift'

/** The chat in which the customer gets a message about the coupons. */
interface ChatAddress {
  shopId: Id
  toWxId: string
  shopWechatId: Id | ''
  schemeUrl: string
}

interface Delivery {
  gift: Gift
  offered: Coupon[]
  chat?: ChatAddress
}

/**
 * Returns an object whose function `create` gives coupons to the customer, and resolves with the server's reply, even if the server
 * refuses. If the response to an earlier gift was lost and its coupons have been given, `create` gives no others, and `content` of the
 * reply is the earlier gift. `create` rejects if there is no response, or if a chosen pack contains a coupon that is no longer offered.
 */
const giftCreation = (customerId: Id) =>
  createOnce<Delivery, Gift>({
    async create({ gift, offered, chat }, identity) {
      const coupons = listGiftedCoupons(gift, offered)
      // The list is empty if a chosen pack contains a coupon that is no longer offered.
      if (!coupons.length) throw { message: '操作请求失败' }
      return { ...(await sendCustomerCoupons({ customerId, optType: 'SEND', coupons, ...chat }, identity)), content: gift }
    },
    // If coupons were already given by a request without a response, keeps that gift, because coupons can't be taken back.
    update: async given => given,
  })

/**
 * The result of `giftCreation` for each customer's id. All pages share it, so that a gift with a lost response isn't given twice if the
 * user repeats it on another page.
 */
const creations = perUser(() => shallowRef(new Map<Id, ReturnType<typeof giftCreation>>()))

/**
 * Gives coupons to customers. If coupons were given but the response was lost, the next attempt for the same customer gives none, even with
 * other coupons or on another page.
 */
export function useGift() {
  let given: Gift

  const { save, saving } = useSave(
    (customerId: Id, delivery: Delivery) => {
      const creation = creations.value.get(customerId) ?? giftCreation(customerId)
      creations.value.set(customerId, creation)
      return creation.create(delivery)
    },
    ({ content }) => void (given = content),
  )

  /**
   * Gives coupons to a customer, shows that this succeeded, and returns the coupons. If it fails, shows the error and returns `undefined`.
   * If the response to the previous gift was lost and its coupons have been given, returns these instead, tells the user so, and gives no
   * others.
   */
  async function giveCoupons(customerId: Id, gift: Gift, offered: Coupon[], chat?: ChatAddress) {
    if (!(await save(customerId, { gift, offered, chat }))) return
    message.showToast({ title: given === gift ? '赠送成功' : '上次选择的优惠券已赠送' })
    return given
  }

  return { saving, giveCoupons }
}
