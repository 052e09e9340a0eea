import type { getCustomerLogSummary, getCustomerServiceTimes, queryServiceLogBills } from '@/core/calls/service-logs'
import type { Id } from '@/core/wire'
import { ids, type Routes } from '../api'
import { ok, page } from '../replies'
import type { Bill } from '../salon/records'

/** The services of a visit, as the choice of a visit or bill for a log lists them. */
const servicesOf = (bill: Bill) => bill.consumeList.flatMap(({ item, num, itemType: type = 'PURCHASE' }) =>
  item.map(({ name }) => ({ name, times: num, code: type, type })))

/** Whether it's a visit that one of these members of staff is credited with, or anyone's where none is named. */
function isVisitOf(bill: Bill, users: Id[]) {
  if (!bill.consumeList.length || !bill.settledTime) return false
  const credits = [...bill.consumeList, ...bill.purchaseList.flatMap(line => line.billExtList)]
  return !users.length || credits.some(credit => credit.billUserList.some(staff => users.includes(staff.userId)))
}

const newestFirst = (a: Bill, b: Bill) => b.submitTime - a.submitTime

/** What is written about visits, and which visits it can be about. */
export const serviceLogRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCustomerServiceTimes>('GET /cashier/{merchantId}/customer_service_time', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const users = ids(query.userId)
    const written = new Set(salon.logs.where(log => log.customerId === id).map(log => log.billId))
    const visits = salon.bills
      .where(bill => bill.customerId === id && isVisitOf(bill, users))
      .sort(newestFirst)
      .map(bill => ({
        serviceTime: bill.submitTime,
        property: servicesOf(bill),
        isUnLog: written.has(bill.id) ? 'N' as const : 'Y' as const,
      }))
    return page(visits, query)
  })

  forStaff<typeof queryServiceLogBills>('POST /customer/{merchantId}/service_log', ({ salon, body, customers, customer }) => {
    const { customerId, userIds, startTime = 0, endTime = Infinity, isFill } = body
    const hers = new Map((customerId ? [customer(customerId)] : customers()).map(each => [each.id, each]))
    const logs = new Map(salon.logs.toJSON().map(log => [log.billId, log.id]))
    const bills = salon.bills
      .where(bill => bill.submitTime >= startTime && bill.submitTime <= endTime)
      .filter(bill => hers.has(bill.customerId) && isVisitOf(bill, userIds ?? []) && (!isFill || logs.has(bill.id) === (isFill === 'Y')))
      .sort(newestFirst)
    const { content, count } = page(bills, body)
    const list = content.map(bill => {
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

  forStaff<typeof getCustomerLogSummary>('GET /customer/{merchantId}/customer_log_summary', ({ customers, salon, query }) => {
    const { startTime = 0, endTime = Infinity } = query
    const hers = new Set(customers(query).map(each => each.id))
    const logs = salon.logs.where(log =>
      hers.has(log.customerId) && log.status === 'NORMAL'
      && log.consumeTime >= Number(startTime) && log.consumeTime <= Number(endTime))
    const templates = salon.metadata.models.logTpl as { code: string; title: string }[]
    return ok({
      count: [
        { logTplCode: 'ALL', logTplName: '全部', count: logs.length },
        ...templates.map(({ code, title }) =>
          ({ logTplCode: code, logTplName: title, count: logs.filter(log => log.logTplCode === code).length })),
      ],
    })
  })
}
