import { computed, reactive } from 'vue'
import { updateWechatChatStatus } from '../calls/wechat'
import type { Customer } from '@/core/records/customer'
import type { ChatQuery } from '@/core/records/wechat'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import type { ChatEntry } from '../pages'

/**
 * Returns the contact with whom the user chats (`partner`). The data comes from the page's parameters, until `markRead` receives the
 * current data from the server.
 */
export function usePartner(entry: ChatEntry) {
  const partner = reactive({
    shopId: entry.shopId,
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

  let lastReadId: Id | '' = ''
  let running: Promise<void> | undefined
  let isRequested = false

  async function sendReadStatus() {
    const answer = await updateWechatChatStatus({ ...query(), optType: 'READ', id: lastReadId })
      .then(contentOf)
      .catch(() => undefined)
    if (answer === undefined) return
    if (answer) {
      const { nickName = '', remark = '', shopId, customerId, customer, smallHeadImgUrl = '', wechatId = '' } = answer
      Object.assign(partner, { nickName, remark, smallHeadImgUrl, customer: customer ?? undefined })
      partner.shopId = shopId || partner.shopId
      partner.customerId = customerId || 0
      partner.customerName = (customerId && customer?.name) || nickName
      partner.wechatId ||= wechatId
    }
  }

  /** Marks the messages up to `id` as read, or the whole chat if `id` is empty. Then updates the contact from the response. */
  async function markRead(id: Id | '' = lastReadId) {
    lastReadId = id
    isRequested = true
    running ??= (async () => {
      while (isRequested) {
        isRequested = false
        await sendReadStatus()
      }
      running = undefined
    })()
    await running
  }

  return { partner, account, isBound, query, markRead }
}

export type ChatPartnerState = ReturnType<typeof usePartner>
