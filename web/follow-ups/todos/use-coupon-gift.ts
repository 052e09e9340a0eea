import { ref } from 'vue'
import { sendCustomerCoupons } from '@/core/calls/coupons'
import type { CustomerAction } from '@/core/records/action'
import type { Coupon } from '@/core/records/coupon'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { listGiftedCoupons, giftRecord, type Gift } from '../coupons/gift'
import type { TodoResult } from './use-todo-panel'

/** The customers and gifts whose success the user has seen. */
const confirmed = new Set<string>()

/** Gives coupons to the customer of a to-do once, and stores that with the to-do. */
export function useCouponGift(todo: () => CustomerAction | undefined, addResult: (todo: CustomerAction, result: TodoResult) => Promise<unknown>) {
  const isOpen = ref(false)

  const { save, saving } = useSave(async (customerId: Id, gift: Gift, offered: Coupon[]) => {
    const coupons = listGiftedCoupons(gift, offered)
    // A pack whose coupons no longer exist would give nothing.
    if (!coupons.length) throw { message: '操作请求失败' }
    const reply = await sendCustomerCoupons({ customerId, optType: 'SEND', coupons })
    const key = JSON.stringify([customerId, giftRecord(gift)])
    // The server refuses to repeat a gift. If the user hasn't seen its success, the first response was lost.
    const isGiven = reply.code === 'SUCCESS' || (reply.code === 'COUPON_REPEATED' && !confirmed.has(key))
    if (isGiven) confirmed.add(key)
    return isGiven ? { code: 'SUCCESS', content: null } : reply
  })

  async function give(gift: Gift, offered: Coupon[]) {
    const target = todo()!
    if (!(await save(target.customerId, gift, offered))) return
    isOpen.value = false
    message.showToast({ title: '赠送成功' })
    await addResult(target, { type: 'COUPON', ext: giftRecord(gift) })
  }

  return { isOpen, saving, give }
}
