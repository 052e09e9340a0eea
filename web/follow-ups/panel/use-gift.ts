import { ref } from 'vue'
import { sendCustomerCoupons } from '@/core/calls/coupons'
import type { CustomerAction } from '@/core/records/action'
import type { Coupon } from '@/core/records/coupon'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/cures/use-save'
import { couponsOf, noteOf, type Gift } from '../coupons/gift'
import type { Noted } from './use-day'

/** Gifts that she knows have been given. */
const known = new Set<string>()

/** Gives coupons to the customer of an action, once, and notes it there. */
export function useGift(action: () => CustomerAction | undefined, note: (action: CustomerAction, what: Noted) => Promise<unknown>) {
  const isOpen = ref(false)

  const { save, saving } = useSave(async (customerId: Id, gift: Gift, offered: Coupon[]) => {
    const coupons = couponsOf(gift, offered)
    // A pack whose coupons are gone would be a gift of nothing.
    if (!coupons.length) throw { message: '操作请求失败' }
    const reply = await sendCustomerCoupons({ customerId, optType: 'SEND', coupons })
    const name = JSON.stringify([customerId, noteOf(gift)])
    // The server has just given the same: unless she knows of that, it was this one, and its answer was lost.
    const isGiven = reply.code === 'SUCCESS' || (reply.code === 'COUPON_REPEATED' && !known.has(name))
    if (isGiven) known.add(name)
    return isGiven ? { code: 'SUCCESS', content: null } : reply
  })

  async function give(gift: Gift, offered: Coupon[]) {
    const worked = action()!
    if (!(await save(worked.customerId, gift, offered))) return
    isOpen.value = false
    message.showToast({ title: '赠送成功' })
    await note(worked, { type: 'COUPON', ext: noteOf(gift) })
  }

  return { isOpen, saving, give }
}
