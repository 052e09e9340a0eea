import { ref } from 'vue'
import { sendCustomerCoupons } from '@/core/calls/coupons'
import type { Coupon } from '@/core/records/coupon'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { listGiftedCoupons, type Gift } from '@/follow-ups'

interface Way {
  shopId: Id
  toWxId: string
  shopWechatId: Id | ''
  schemeUrl: string
}

/** Gives coupons to the customer of a chat, who gets a message about them. */
export function useChatGift() {
  const isOpen = ref(false)
  /** A gift without a response. If the server then reports it as repeated, it was successful. */
  let unanswered = ''

  const { save, saving } = useSave(async (customerId: Id, way: Way, gift: Gift, offered: Coupon[]) => {
    const coupons = listGiftedCoupons(gift, offered)
    if (!coupons.length) throw { message: '操作请求失败' }
    const name = JSON.stringify([customerId, gift])
    const wasLost = unanswered === name
    unanswered = name
    const reply = await sendCustomerCoupons({ customerId, optType: 'SEND', coupons, ...way })
    unanswered = ''
    return wasLost && reply.code === 'COUPON_REPEATED' ? { code: 'SUCCESS', content: null } : reply
  })

  async function give(customerId: Id, way: Way, gift: Gift, offered: Coupon[]) {
    if (!(await save(customerId, way, gift, offered))) return
    isOpen.value = false
    message.showToast({ title: '赠送成功' })
  }

  return { isOpen, saving, give }
}
