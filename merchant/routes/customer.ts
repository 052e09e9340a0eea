import type { EpochMs, Id } from '@/core/wire'
import { ids, type Routes } from '../api'
import { ok, page, Refusal } from '../replies'
import type { Bill, ConsumeLine } from '../salon/records'

const kindOf = (line: ConsumeLine) => line.itemType ?? 'PURCHASE'

/** The services of a visit, as the choice of a visit or bill for a log lists them. */
const servicesOf = (bill: Bill) => bill.consumeList.flatMap(line =>
  line.item.map(({ name }) => ({ name, times: line.num, code: kindOf(line), type: kindOf(line) })))

const newestFirst = (a: Bill, b: Bill) => b.submitTime - a.submitTime

interface ServiceBillQuery {
  customerId: Id
  userIds: Id[]
  startTime: EpochMs
  endTime: EpochMs
  pageNum: number
  pageSize: number
}

/** Customers: whose mobile is whose, which visits a log can be about, which coupons they hold. */
export const customerRoutes: Routes = ({ staff }) => {
  staff('GET /customer/{merchantId}/customer_mobile_check', ({ salon, query }) => {
    const holders = salon.customers.where(each => each.mobile === query.mobile)
    if (holders.some(each => each.shopId === Number(query.shopId))) {
      throw new Refusal('ADD_CUSTOMER_MOBILE_EXISTS', '该手机号码已经被使用')
    }
    if (holders.some(each => each.shopId)) throw new Refusal('ADD_SHOP_CUSTOMER', '该手机号已经被其他门店使用')
    if (holders.length) throw new Refusal('ADD_MERCHANT_CUSTOMER', '该手机号为总部会员')
    return ok()
  })

  staff('GET /cashier/{merchantId}/customer_service_time', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const users = ids(query.userId)
    const written = new Set(salon.logs.where(log => log.customerId === id).map(log => log.billId))
    const visits = salon.bills
      .where(bill => bill.customerId === id && isVisitOf(bill, users))
      .sort(newestFirst)
      .map(bill => ({
        serviceTime: bill.submitTime,
        property: servicesOf(bill),
        isUnLog: written.has(bill.id) ? 'N' : 'Y',
      }))
    return page(visits, query)
  })

  staff<ServiceBillQuery>('POST /customer/{merchantId}/service_log', ({ salon, me, role, body, customers, customer }) => {
    const { customerId, startTime = 0, endTime = Infinity } = body
    const mine = new Map((customerId ? [customer(customerId)] : customers()).map(each => [each.id, each]))
    const users = role === 'SECOND' ? [me.id] : body.userIds ?? []
    const logs = new Map(salon.logs.toJSON().map(log => [log.billId, log]))
    const bills = salon.bills
      .where(bill => mine.has(bill.customerId) && bill.submitTime >= startTime && bill.submitTime <= endTime
        && isVisitOf(bill, users))
      .sort(newestFirst)
    const { content, count } = page(bills, body)
    const list = content.map(bill => {
      const [server] = bill.consumeList[0].billUserList
      return {
        billId: bill.id,
        billNo: bill.no,
        billUserId: bill.id,
        serviceTime: bill.settledTime,
        customer: mine.get(bill.customerId),
        property: servicesOf(bill),
        serviceUser: { id: server.userId, no: server.userNo, name: server.userName },
        logId: logs.get(bill.id)?.id,
      }
    })
    return ok({ list }, { count })
  })

  staff('GET /customer/{merchantId}/customer_coupon', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const held = salon.customerCoupons.where(each => each.customerId === id)
    const { content: list, count } = page(held, query)
    return ok({ list, totalNum: held.length, useNum: held.filter(each => each.status === 'USED').length }, { count })
  })
}

/** Whether it is a visit that one of these members of staff is credited with, or anyone's where none is named. */
function isVisitOf(bill: Bill, users: Id[]) {
  if (!bill.consumeList.length || !bill.settledTime) return false
  const credited = [...bill.consumeList, ...bill.purchaseList.flatMap(line => line.billExtList)]
    .flatMap(each => each.billUserList)
  return !users.length || credited.some(each => users.includes(each.userId))
}
