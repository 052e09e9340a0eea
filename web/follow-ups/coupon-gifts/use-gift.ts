import { sendCustomerCoupons } from '@/core/calls/coupons'
import { isSameJson } from '@/core/json'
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

const giftCreation = (customerId: Id) =>
  createOnce<Delivery, Gift>({
    async create({ gift, offered, chat }, identity) {
      const coupons = listGiftedCoupons(gift, offered)
      // There are no coupons if a chosen one is no longer offered.
      if (!coupons.length) throw { message: '操作请求失败' }
      return { ...(await sendCustomerCoupons({ customerId, optType: 'SEND', coupons, ...chat }, identity)), content: gift }
    },
    // Coupons can't be taken back.
    update: async given => given,
  })

/** Gives coupons to customers, only once even if a response is lost. */
export function useGift() {
  const creations = new Map<Id, ReturnType<typeof giftCreation>>()
  let given: Gift

  const { save, saving } = useSave(
    (customerId: Id, delivery: Delivery) => {
      const creation = creations.get(customerId) ?? giftCreation(customerId)
      creations.set(customerId, creation)
      return creation.create(delivery)
    },
    ({ content }) => void (given = content),
  )

  /** Returns the given coupons. These can be those of an earlier try whose response was lost. */
  async function giveCoupons(customerId: Id, gift: Gift, offered: Coupon[], chat?: ChatAddress) {
    if (!(await save(customerId, { gift, offered, chat }))) return
    message.showToast({ title: isSameJson(given, gift) ? '赠送成功' : '上次选择的优惠券已赠送' })
    return given
  }

  return { saving, giveCoupons }
}
