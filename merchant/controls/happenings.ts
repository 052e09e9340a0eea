import type { Fen } from '@/core/wire'
import { purchaseLine, staffShare } from '../salon/bill-lines'
import { goods } from '../salon/config/catalogue'
import { hour, midnight } from '../salon/time'
import type { Post } from '../sign-in/accounts'

/** What happens in the salon while the app is open, made after the last time that it happened. */

/** One of a beautician's customers comes again tonight. */
export function bookTonight({ salon, staff }: Post) {
  const { id: _, ...last } = salon.reservations.where(each => each.userId === staff.id && !!each.customerId).at(-1)!
  const startTime = midnight(Date.now()) + 20 * hour
  salon.reservations.add({ ...last, startTime, endTime: startTime + hour, status: 'NORMAL', billId: undefined })
}

/** A beautician sells an article over the counter. */
export function sellArticle({ salon, staff }: Post, amount: Fen) {
  const { id: _, ...last } = salon.bills.where(each => each.shopId === staff.shopId).sort((one, other) => one.submitTime - other.submitTime).at(-1)!
  const at = Date.now()
  const payments = [{ payType: 'WECHAT', payTypeName: '微信', amount }]
  salon.bills.add({
    ...last,
    status: 'NORMAL',
    amount,
    departmentList: [staff.departmentNo!],
    submitTime: at,
    settledTime: at,
    billPaymentList: payments,
    purchaseList: [purchaseLine([{ id: goods[0].id, name: goods[0].name }], payments, { seller: staffShare(staff, 'SECOND'), at })],
    consumeList: [],
  })
}
