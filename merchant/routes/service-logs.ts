import type {
  getCustomerServiceTimes, getLogTemplates, getServiceLogs, getWaitLogs, queryServiceLogBills,
} from '@/core/calls/service-logs'
import { ids, type Routes } from '../api'
import { answersAs } from '../logbook/answers'
import { readDay } from '../logbook/days'
import { findLog, servicesOf, toBills, toEntries } from '../logbook/entries'
import { refuseUnlessOpen, scopeOf } from '../logbook/readers'
import { everything, logsIn, standingLogs, visitsIn } from '../logbook/visits'
import { ok, page } from '../replies'
import { percent } from '../salon/figures'
import type { LogTemplate, ServiceLog } from '../salon/records'
import { midnight } from '../salon/time'

const pinnedFirst = (one: ServiceLog, other: ServiceLog) => Number(other.isTop === 'Y') - Number(one.isTop === 'Y')

/** What is written about visits, and which visits it can be about. */
export const serviceLogRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getServiceLogs>('GET /customer/{merchantId}/log', call => {
    const { salon, query } = call
    const { logTplCode, customerId } = query
    const template = (salon.metadata.models.logTpl as LogTemplate[]).find(({ code }) => code === logTplCode)
    const [visitDay, isAnswered] = [readDay(query.consumeTime), answersAs(query, template)]
    const found = logsIn(salon, scopeOf(call, query)).filter(log =>
      (!logTplCode || log.logTplCode === logTplCode)
      && (visitDay === undefined || (!!log.consumeTime && midnight(log.consumeTime) === visitDay))
      && isAnswered(log))
    const { content, count } = page(customerId ? found.sort(pinnedFirst) : found, query)
    return ok(toEntries(salon, content), { count })
  })

  forStaff<typeof getServiceLogs>('GET /customer/{merchantId}/customer_service_log', call => {
    const log = findLog(call.salon, (call.query as { id?: string }).id)
    if (!log) return ok([], { count: 0 })
    refuseUnlessOpen(call, log)
    return ok(toEntries(call.salon, [log]), { count: 1 })
  })

  forStaff<typeof getLogTemplates>('GET /customer/{merchantId}/customerlog_tpl', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const hers = standingLogs(salon).filter(log => log.customerId === id)
    return ok([...new Map(hers.map(log => [log.logTplCode, { code: log.logTplCode, title: log.logTplName }])).values()])
  })

  forStaff<typeof getCustomerServiceTimes>('GET /cashier/{merchantId}/customer_service_time', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const users = ids(query.userId)
    const covers = (userId: number, customerId: number) => customerId === id && (!users.length || users.includes(userId))
    const { content, count } = page(visitsIn(salon, { ...everything, covers }), query)
    return ok(content.map(({ bill, log }) =>
      ({ serviceTime: bill.submitTime, property: servicesOf(bill), isUnLog: log ? 'N' as const : 'Y' as const })), { count })
  })

  forStaff<typeof queryServiceLogBills>('POST /customer/{merchantId}/service_log', call => {
    const { salon, body } = call
    const visits = visitsIn(salon, scopeOf(call, body))
    const [written, missing] = [visits.filter(({ log }) => log), visits.filter(({ log }) => !log)]
    const asked = body.isFill === 'Y' ? written : body.isFill === 'N' ? missing : visits
    const { content, count } = page(asked, body as Record<string, unknown>)
    return ok({ list: toBills(salon, content), unFillCount: missing.length, fillCount: written.length }, { count })
  })

  forStaff<typeof getWaitLogs>('POST /customer/{merchantId}/wait_logs', call => {
    const { salon, body } = call
    const scope = scopeOf(call, body)
    const visits = visitsIn(salon, scope)
    const finishCount = visits.filter(({ log }) => log).length
    const { content, count } = page(logsIn(salon, scope), body as Record<string, unknown>)
    const logFillStatus = { waitCount: visits.length - finishCount, finishCount, finishRate: percent(finishCount, visits.length) }
    return ok({ logs: toEntries(salon, content), logFillStatus }, { count })
  })
}
