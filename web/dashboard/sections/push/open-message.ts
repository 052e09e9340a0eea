import { getBillDetail } from '@/core/calls/bills'
import { updateCrmMessages } from '@/core/calls/push'
import { resolvePushRoute } from '@/core/phone/push-route'
import type { CrmMessage } from '@/core/records/push'
import type { PositionNo, SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { message, metadata, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/cures/show-failure'
import { logsOf } from '../../openings'

interface LogDetails {
  billId: Id
  shopId?: Id
  userId?: Id
  positionNo?: PositionNo
  consumeTime?: number
}

const isAboutLog = ({ module, ext }: CrmMessage) => module === 'CUSTOMER_LOG_REMIND' && ext?.type === 'LOG_ADD'

/** Whether that gets through matters less than what she reads. */
export function markRead({ id }: CrmMessage) {
  updateCrmMessages({ id, ids: [id], isRead: 'Y' }).catch(() => undefined)
}

/**
 * What opens the page that a message speaks of, or nothing while the app has no such page. A message counts as read once
 * she has seen what it is about, which is also the answer.
 */
export function wayInto(news: CrmMessage, user: SignedInUser) {
  const { name, params } = isAboutLog(news) ? { name: 'logFill' } : resolvePushRoute(news, user)
  if (!router.hasPage(name)) return
  return async () => {
    const hasSeen = isAboutLog(news) ? await openBillServiceLog(news, user) : await router.push({ name, params })
    if (hasSeen) markRead(news)
    return hasSeen
  }
}

/** Opens the service log of a visit, unless its bill no longer stands. Answers whether she has seen either. */
export async function openBillServiceLog({ ext }: CrmMessage, user: SignedInUser) {
  const { billId, shopId, userId = user.id, positionNo = user.managerRole, consumeTime } = ext as unknown as LogDetails
  const bill = await showFailure(getBillDetail({ id: billId, type: 'BILL' }).then(contentOf))
  if (!bill) return false
  if (bill.status === 'HISTORY' || bill.status === 'CANCEL') {
    message.showToast({ title: '该单据已删除' })
    return true
  }
  const day = logsOf(user, shopId, { id: userId, positionNo }, consumeTime ?? metadata.getTs())
  return router.push({ name: 'logFill', params: { ...day, fromWhere: billId } })
}
