import type { getCustomerLogSummary } from '@/core/calls/figures'
import type { getUserLogsStatus, getUserServiceTimes } from '@/core/calls/service-logs'
import type { LogCount, VisitToLog } from '@/core/records/audit'
import { logStatusQuery } from '@/core/records/service-log'
import type { Routes } from '../api'
import { findUnreadAnnotations } from './annotations'
import { answerFilter, searchScope } from './answers'
import { findStaff, readScope } from './readers'
import { findLogs, findVisits, type Visit } from './visits'
import { ok, page } from '../replies'
import { percent } from '../salon/figures'
import type { LogTemplate, ServiceLog, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { groupBy } from '../salon/table'
import { refuseUnless } from '../sign-in/roles'
import { byColumn } from '../sorting'

function toVisit({ remindedOf }: Salon, { bill, staff, log }: Visit): VisitToLog {
  return {
    userId: staff.userId,
    customerId: bill.customerId,
    billId: bill.id,
    consumeTime: bill.settledTime ?? bill.submitTime,
    isLog: log ? 'Y' : 'N',
    isTip: remindedOf.has(bill.id) ? 'Y' : 'N',
  }
}

const isCrossShopLog =
  (salon: Salon) =>
  ({ staff, bill, log }: Visit) =>
    !!log && staff.userShopId !== salon.customers.get(bill.customerId)?.shopId

const isListed = ({ status, levels }: Staff, hasWork: boolean) => hasWork || (status === 'NORMAL' && levels.length > 0)

export const logFigureRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCustomerLogSummary>('GET /customer/{merchantId}/customer_log_summary', call => {
    refuseUnless(call.me, 'seeServiceLogs')
    const { salon, query } = call
    const templates = salon.metadata.models.logTpl as LogTemplate[]
    const scope = readScope(call, query)
    const isAnswered = answerFilter(
      query,
      templates.find(({ code }) => code === query.logTplCode),
    )
    const logs = findLogs(salon, searchScope(scope, query)).filter(
      log => (!query.logTplCode || log.logTplCode === query.logTplCode) && isAnswered(log),
    )
    const visits = findVisits(salon, scope)

    const countsOf = (written: ServiceLog[], served: Visit[]): LogCount[] => [
      { logTplCode: 'ALL', logTplName: '全部', count: written.length },
      { logTplCode: 'CUSTOMER_TIMES', logTplName: '服务客次', count: served.length },
      ...templates.map(({ code, title }) => ({
        logTplCode: code,
        logTplName: title,
        count: written.filter(log => log.logTplCode === code).length,
      })),
    ]
    const [logsBy, visitsBy] = [groupBy(logs, log => log.userId), groupBy(visits, visit => visit.staff.userId)]
    const data = findStaff(call, query).flatMap(staff => {
      const [written, served] = [logsBy.get(staff.id) ?? [], visitsBy.get(staff.id) ?? []]
      if (!isListed(staff, written.length + served.length > 0)) return []
      const detailList: LogCount[] = [
        ...countsOf(written, served).map(count =>
          count.logTplCode === 'CUSTOMER_TIMES' ? { ...count, userServiceTimesVOS: served.map(visit => toVisit(salon, visit)) } : count,
        ),
        { logTplCode: 'corssFilledNum', logTplName: '跨店填写日志数', count: served.filter(isCrossShopLog(salon)).length },
        { logTplCode: 'notFilledNum', logTplName: '未填写日志数', count: served.filter(({ log }) => !log).length },
      ]
      return [{ userId: staff.id, userNo: staff.no, userName: staff.name, detailList }]
    })
    const unReadCount = findUnreadAnnotations(call, scope).length
    return ok({ count: countsOf(logs, visits), data, hasUnRead: unReadCount ? 'Y' : 'N', unReadCount })
  })

  forStaff<typeof getUserLogsStatus>('POST /customer/{merchantId}/user_logs_status', logStatusQuery, call => {
    refuseUnless(call.me, 'openServiceLogs')
    const { salon, body } = call
    const visitsBy = groupBy(findVisits(salon, readScope(call, body)), visit => visit.staff.userId)
    const rows = findStaff(call, body)
      .filter(staff => isListed(staff, visitsBy.has(staff.id)))
      .map(({ id, name, levels }) => {
        const served = visitsBy.get(id) ?? []
        const fillCount = served.filter(({ log }) => log).length
        return { id, name, positionNo: levels[0]?.positionNo, taskCount: served.length, fillCount, unFillCount: served.length - fillCount }
      })
    const columns = {
      taskCount: (row: (typeof rows)[number]) => row.taskCount,
      // Employees without visits have no completion rate, so they come last.
      finishRate: (row: (typeof rows)[number]) => (row.taskCount ? row.fillCount / row.taskCount : undefined),
    }
    const { orderCloums } = body
    return page(rows.sort(byColumn(columns, { orderCloums, orderSorts: 'desc' })), body as Record<string, unknown>)
  })

  forStaff<typeof getUserServiceTimes>('GET /cashier/{merchantId}/user_service_times', call => {
    const { salon, query } = call
    const { startTs: startTime, endTs: endTime, shopIdList: shopId, userId: userIds, departmentNo, type, isCrossShop } = query
    const visits = findVisits(salon, readScope(call, { startTime, endTime, shopId, userIds, departmentNo }))
    const logCount = visits.filter(({ log }) => log).length
    const isListed = isCrossShop === 'Y' ? isCrossShopLog(salon) : ({ log }: Visit) => type !== 'N' || !log
    return ok({
      logCount,
      unLogCount: visits.length - logCount,
      logRate: percent(logCount, visits.length),
      userServiceList: visits
        .filter(isListed)
        .map(visit => ({ ...toVisit(salon, visit), customer: salon.customers.get(visit.bill.customerId) })),
    })
  })
}
