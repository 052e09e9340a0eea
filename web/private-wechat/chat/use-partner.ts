/*
 * Holds the contact and account details of one chat as shared reactive state and builds the
 * parameters that its requests have in common. The state starts from the page's entry; each
 * successful read report brings an answer that overwrites most of it and then announces the shop
 * on the bus.
 */
import { computed, reactive } from 'vue'
import { updateWechatChatStatus } from '@/core/calls/wechat'
import type { Customer } from '@/core/records/customer'
import type { ChatQuery } from '@/core/records/wechat'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { bus } from '@/runtime/bus'
import type { ChatEntry } from '../pages'

/** The contact of a chat, first with the page's parameters, then as the server returns it. */
export function usePartner(entry: ChatEntry) {
  const partner = reactive({
    shopId: entry.shopId ?? 0,
    wechatId: entry.wechatId ?? '',
    nickName: entry.nickName ?? '',
    remark: entry.remark ?? '',
    smallHeadImgUrl: entry.smallHeadImgUrl ?? '',
    customerId: entry.customerId ?? 0,
    customerName: entry.name ?? '',
    customer: undefined as Customer | undefined,
  })
  const account: Id | '' = entry.shopWechatId ?? entry.currentShopWechatId ?? ''
  const isBound = computed(() => partner.customerId > 0)

  const query = (): ChatQuery => ({
    shopId: partner.shopId,
    sessionId: entry.sessionId ?? null,
    shopWechatId: account,
    customerWechatId: entry.customerWechatId,
  })

  // A call of `markRead` without an id reports this one again.
  let lastLive: Id | '' = ''
  let reading: Promise<void> | undefined
  let isDue = false

  async function read() {
    const answer = await updateWechatChatStatus({ ...query(), optType: 'READ', id: lastLive }).then(contentOf).catch(() => undefined)
    // A rejected request ends here too: the contact stays as it was and no event goes out. A null
    // answer also leaves the contact alone, but the event still follows.
    if (answer === undefined) return
    if (answer) {
      const { nickName = '', remark = '', shopId, customerId, customer, smallHeadImgUrl = '', wechatId = '' } = answer
      Object.assign(partner, { nickName, remark, smallHeadImgUrl, customer: customer ?? undefined })
      partner.shopId = shopId || partner.shopId
      // Without a customer this falls back to 0, which turns `isBound` off again.
      partner.customerId = customerId || 0
      partner.customerName = (customerId && customer?.name) || nickName
      partner.wechatId ||= wechatId
    }
    bus.emit('changeWechatShop', partner.shopId)
  }

  /** Marks the chat as read on the server, once for several messages, and loads the contact again. */
  async function markRead(id: Id | '' = lastLive) {
    lastLive = id
    isDue = true
    // Calls during a running request only replace the id and set `isDue`, and they share the
    // promise. If 6 and 7 come while 5 is being reported, one more request follows, with 7.
    reading ??= (async () => {
      while (isDue) {
        isDue = false
        await read()
      }
      reading = undefined
    })()
    await reading
  }

  return { partner, account, isBound, query, markRead }
}

export type ChatPartnerState = ReturnType<typeof usePartner>
