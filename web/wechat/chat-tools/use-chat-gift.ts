import { ref } from 'vue'
import { sendCustomerCoupons } from '@/core/calls/coupons'
import type { Coupon } from '@/core/records/coupon'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { listGiftedCoupons, type Gift } from '@/follow-ups'

/** The chat in which the customer gets a message about the coupons. */
interface ChatAddress {
  shopId: Id
  toWxId: string
  shopWechatId: Id | ''
  schemeUrl: string
}

/** Gives coupons to the customer of a chat. */
export function useChatGift() {
  const isOpen = ref(false)
  /** The last gift whose request got no response. If the server reports the same gift as repeated, the customer has already received it. */
  let unanswered = ''

  const { save, saving } = useSave(async (customerId: Id, address: ChatAddress, gift: Gift, offered: Coupon[]) => {
    const coupons = listGiftedCoupons(gift, offered)
    if (!coupons.length) throw { message: '操作请求失败' }
    const name = JSON.stringify([customerId, gift])
    const wasLost = unanswered === name
    unanswered = name
    const reply = await sendCustomerCoupons({ customerId, optType: 'SEND', coupons, ...address })
    unanswered = ''
    return wasLost && reply.code === 'COUPON_REPEATED' ? { code: 'SUCCESS', content: null } : reply
  })

  async function giveCoupons(customerId: Id, address: ChatAddress, gift: Gift, offered: Coupon[]) {
    if (!(await save(customerId, address, gift, offered))) return
    isOpen.value = false
    message.showToast({ title: '赠送成功' })
  }

  return { isOpen, saving, giveCoupons }
}
