import type { getCustomerServiceTimes, getLogTemplates, getServiceLogs, getWaitLogs, queryServiceLogBills } from '@/core/calls/service-logs'
import { serviceBillQuery, staffPeriod } from '@/core/records/service-log'
import { parseIds, type Routes } from '../api'
import { answerFilter, searchScope } from './answers'
import { readDay } from './days'
import { findLog, listServices, toBills, toEntries } from './entries'
import { readScope, refuseUnreadable } from './readers'
import { allVisits, existingLogs, findLogs, findVisits } from './visits'
import { ok, page } from '../replies'
import { percent } from '../salon/figures'
import type { LogTemplate, ServiceLog } from '../salon/records'
import { midnight } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'

const pinnedFirst = (one: ServiceLog, other: ServiceLog) => Number(other.isTop === 'Y') - Number(one.isTop === 'Y')

export const serviceLogRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getServiceLogs>('GET /customer/{merchantId}/log', call => {
    refuseUnless(call.me, 'seeServiceLogs')
    const { salon, query } = call
    const { logTplCode, customerId } = query
    const template = (salon.metadata.models.logTpl as LogTemplate[]).find(({ code }) => code === logTplCode)
    const [visitDay, isAnswered] = [readDay(query.consumeTime), answerFilter(query, template)]
    const found = findLogs(salon, searchScope(readScope(call, query), query)).filter(
      log =>
        (!logTplCode || log.logTplCode === logTplCode)
        && (visitDay === undefined || (!!log.consumeTime && midnight(log.consumeTime) === visitDay))
        && isAnswered(log),
    )
    const { content, count } = page(customerId ? found.sort(pinnedFirst) : found, query)
    return ok(toEntries(salon, content), { count })
  })

  forStaff<typeof getServiceLogs>('GET /customer/{merchantId}/customer_service_log', call => {
    const log = findLog(call.salon, (call.query as { id?: string }).id)
    if (!log) return ok([], { count: 0 })
    refuseUnreadable(call, log)
    return ok(toEntries(call.salon, [log]), { count: 1 })
  })

  forStaff<typeof getLogTemplates>('GET /customer/{merchantId}/customerlog_tpl', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const logs = existingLogs(salon).filter(log => log.customerId === id && (!Number(query.userId) || log.userId === Number(query.userId)))
    return ok([...new Map(logs.map(log => [log.logTplCode, { code: log.logTplCode, title: log.logTplName }])).values()])
  })

  forStaff<typeof getCustomerServiceTimes>('GET /cashier/{merchantId}/customer_service_time', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const users = parseIds(query.userId)
    const covers = (userId: number, customerId: number) => customerId === id && (!users.length || users.includes(userId))
    const { content, count } = page(findVisits(salon, { ...allVisits, covers }), query)
    return ok(
      content.map(({ bill, log }) => ({
        serviceTime: bill.submitTime,
        property: listServices(bill),
        isUnLog: log ? ('N' as const) : ('Y' as const),
      })),
      { count },
    )
  })

  forStaff<typeof queryServiceLogBills>('POST /customer/{merchantId}/service_log', serviceBillQuery, call => {
    const { salon, body } = call
    const visits = findVisits(salon, readScope(call, body))
    const [written, missing] = [visits.filter(({ log }) => log), visits.filter(({ log }) => !log)]
    const listed = body.isFill === 'Y' ? written : body.isFill === 'N' ? missing : visits
    const { content, count } = page(listed, body as Record<string, unknown>)
    return ok({ list: toBills(salon, content), unFillCount: missing.length, fillCount: written.length }, { count })
  })

  forStaff<typeof getWaitLogs>('POST /customer/{merchantId}/wait_logs', staffPeriod, call => {
    refuseUnless(call.me, 'openServiceLogs')
    const { salon, body } = call
    const scope = readScope(call, body)
    const visits = findVisits(salon, scope)
    const finishCount = visits.filter(({ log }) => log).length
    const { content, count } = page(findLogs(salon, scope), body as Record<string, unknown>)
    const logFillStatus = { waitCount: visits.length - finishCount, finishCount, finishRate: percent(finishCount, visits.length) }
    return ok({ logs: toEntries(salon, content), logFillStatus }, { count })
  })
}
