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

/** Gifts by customer. If a response was lost, the next gift asks for it first, also if it is given in another chat or to-do. */
const creations = perUser(() => shallowRef(new Map<Id, ReturnType<typeof giftCreation>>()))

/** Gives coupons to customers, only once even if a response is lost. */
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

  /** Returns the given coupons. These can be those of an earlier gift whose response was lost, also if the same coupons were chosen again. */
  async function giveCoupons(customerId: Id, gift: Gift, offered: Coupon[], chat?: ChatAddress) {
    if (!(await save(customerId, { gift, offered, chat }))) return
    message.showToast({ title: given === gift ? '赠送成功' : '上次选择的优惠券已赠送' })
    return given
  }

  return { saving, giveCoupons }
}
