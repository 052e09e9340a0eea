/*
 * Answers what staff need to know about customers around their visits: whether a mobile number is
 * taken, how many files are new, which visits have a service log and which coupons are held. The
 * two lists of visits share isVisitOf, servicesOf and newestFirst, so they agree on what a visit
 * is and on its order. Whether a visit has a log is found by collecting the bill ids of the logs
 * first and then testing each bill against them.
 */
import type { EpochMs, Id, YesNo } from '@/core/wire'
import { ids, type Routes } from '../api'
import { ok, page, Refusal } from '../replies'
import type { Bill } from '../salon/records'
import { midnight } from '../salon/time'

/** The services of a visit, as the choice of a visit or bill for a log lists them. */
const servicesOf = (bill: Bill) => bill.consumeList.flatMap(({ item, num, itemType: type = 'PURCHASE' }) =>
  item.map(({ name }) => ({ name, times: num, code: type, type })))

/** Whether it's a visit that one of these members of staff is credited with, or anyone's where none is named. */
function isVisitOf(bill: Bill, users: Id[]) {
  // A bill on which something was only bought, or that isn't settled yet, is no visit.
  if (!bill.consumeList.length || !bill.settledTime) return false
  // Those credited with a sale on the same bill count as well as those who did the service.
  const credits = [...bill.consumeList, ...bill.purchaseList.flatMap(line => line.billExtList)]
  return !users.length || credits.some(credit => credit.billUserList.some(staff => users.includes(staff.userId)))
}

/**
 * Ordered by when a bill was submitted, not by when it was settled.
 */
const newestFirst = (a: Bill, b: Bill) => b.submitTime - a.submitTime

/**
 * The route gives defaults for the staff and both times, and takes a missing customer to mean all
 * whom the caller may see.
 */
interface ServiceBillQuery {
  customerId: Id
  userIds: Id[]
  startTime: EpochMs
  endTime: EpochMs
  /** Only visits with a log, or without one. */
  isFill: YesNo
  pageNum: number
  pageSize: number
}

/** Customers: whose mobile is whose, which visits a log can be about, which coupons they hold. */
export const customerRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /customer/{merchantId}/customer_mobile_check', ({ salon, query }) => {
    const holders = salon.customers.where(each => each.mobile === query.mobile)
    // The three answers go from near to far, each with a code of its own: this shop, another shop,
    // no shop at all. The order matters, as the next test would also match holders of this shop.
    if (holders.some(each => each.shopId === Number(query.shopId))) {
      throw new Refusal('ADD_CUSTOMER_MOBILE_EXISTS', '该手机号码已经被使用')
    }
    if (holders.some(each => each.shopId)) throw new Refusal('ADD_SHOP_CUSTOMER', '该手机号已经被其他门店使用')
    // Whoever is left has no shopId and so belongs to head office.
    if (holders.length) throw new Refusal('ADD_MERCHANT_CUSTOMER', '该手机号为总部会员')
    return ok()
  })

  /** Customers whose files were opened in the last days, and who are hers. */
  forStaff('GET /customer/{merchantId}/num_of_distribution_new', ({ customers, query }) => {
    const shops = ids(query.shopIds)
    const since = midnight(Date.now(), -6)
    // A customer without a shop matches none of the ids and isn't counted.
    return ok(customers().filter(each => each.createTs >= since && shops.includes(each.shopId!)).length)
  })

  forStaff('GET /cashier/{merchantId}/customer_service_time', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const users = ids(query.userId)
    // A set, so that each bill is looked up directly instead of searching the logs again for every
    // visit.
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

  forStaff<ServiceBillQuery>('POST /customer/{merchantId}/service_log', ({ salon, body, customers, customer }) => {
    const { customerId, userIds = [], startTime = 0, endTime = Infinity, isFill } = body
    // Serves both as the filter for the bills and, further down, as the source of the customer in
    // each row.
    const hers = new Map((customerId ? [customer(customerId)] : customers()).map(each => [each.id, each]))
    // If two logs name the same bill, the later one in the list gives the logId.
    const logs = new Map(salon.logs.toJSON().map(log => [log.billId, log.id]))
    // With isFill "Y" only bills with a log stay, with "N" only those without, and when it's
    // missing both do.
    const bills = salon.bills
      .where(bill => bill.submitTime >= startTime && bill.submitTime <= endTime)
      .filter(bill => hers.has(bill.customerId) && isVisitOf(bill, userIds) && (!isFill || logs.has(bill.id) === (isFill === 'Y')))
      .sort(newestFirst)
    const { content, count } = page(bills, body)
    const list = content.map(bill => {
      // isVisitOf has made sure of a first service line, whose first employee is shown. With
      // userIds given, this may be somebody other than those asked for, since a credit on another
      // line is enough to match.
      const [{ userId, userNo, userName }] = bill.consumeList[0].billUserList
      return {
        billId: bill.id,
        billNo: bill.no,
        billUserId: bill.id,
        serviceTime: bill.settledTime,
        customer: hers.get(bill.customerId),
        property: servicesOf(bill),
        serviceUser: { id: userId, no: userNo, name: userName },
        logId: logs.get(bill.id),
      }
    })
    return ok({ list }, { count })
  })

  forStaff('GET /customer/{merchantId}/customer_coupon', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const held = salon.customerCoupons.where(each => each.customerId === id)
    const { content: list, count } = page(held, query)
    // Counted over all that she holds, not over the page.
    return ok({ list, totalNum: held.length, useNum: held.filter(each => each.status === 'USED').length }, { count })
  })

  forStaff('DELETE /customer/{merchantId}/customer_remark/:id', ({ salon, id }) => {
    const remarks = salon.metadata.models.customerRemark as { id: Id }[]
    const place = remarks.findIndex(remark => remark.id === id)
    // A remark that is already gone is refused, so deleting it twice gives an error the second
    // time.
    if (place < 0) throw new Refusal('NOT_FOUND', '该备注已经被删除')
    remarks.splice(place, 1)
    salon.metadata.touch('customerRemark')
    return ok(null, { message: '删除成功' })
  })
}
