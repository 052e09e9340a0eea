import { updateCrmMessages } from '../../../calls/push'
import type { CrmMessage } from '@/core/records/push'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { pushOpening } from '@/core/router/openings'
import type { Opening } from '@/core/router/pages'
import { message, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'

export function markRead({ id }: CrmMessage) {
  updateCrmMessages({ id, ids: [id], isRead: 'Y' }).catch(() => undefined)
}

/** Returns `false` if a bill was deleted or cancelled, and `undefined` if it couldn't be loaded. In both cases, also shows a message. */
async function isBillValid(id: Id) {
  // Loads this module only when it is needed, because it is large and would slow down the start of the home page.
  const bills = import('@/core/calls/bills')
  const loading = bills.then(({ getBillDetail }) => getBillDetail({ id, type: 'BILL' })).then(contentOf)
  const bill = await showFailure(whileLoading(loading))
  const isValid = bill && bill.status !== 'HISTORY' && bill.status !== 'CANCEL'
  if (isValid === false) message.error('该单据已删除')
  return isValid
}

/**
 * Returns a function that opens the page of a notification and marks the notification as read, or `undefined` if the notification has no
 * page. The function resolves with `false` if the page hasn't opened; a message about a deleted bill counts as opened.
 */
export function messageOpener(news: CrmMessage, user: SignedInUser, openPage: (opening: Opening) => Promise<unknown> = router.push) {
  const opening = pushOpening(news, user)
  if (!opening) return
  return async () => {
    const billId = opening.name === 'logFill' ? opening.params?.fromWhere : undefined
    const isValid = billId ? await isBillValid(billId) : true
    const hasSeen = isValid ? await openPage(opening) : isValid === false
    if (hasSeen) markRead(news)
    return hasSeen
  }
}
