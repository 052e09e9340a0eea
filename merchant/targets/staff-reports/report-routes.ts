import type { createReport, getReport, getReportFigures, getReports, updateReport } from '@/targets/calls/reports'
import { reportChange, reportCreation, reportQuery } from '@/core/records/report'
import { type Routes, type StaffCall, withPermission } from '../../api'
import type { Backend } from '../../backend'
import { notifyStaff } from '../../notifications/notify-staff'
import { found, ok, page, Refusal } from '../../replies'
import { kpiCodes, measureKpis } from '../measure'
import {
  canReadReport,
  describeSubmission,
  findAnnotations,
  findSuperiors,
  isChangeable,
  reportKinds,
  reportedWork,
  reportsOf,
  toUserReport,
  type StoredReport,
} from './staff-reports'

type Change = Partial<Pick<StoredReport, 'content' | 'status' | 'reportUpdTime'>>

/** Saves changes of the user's own report. When the report is submitted for the first time, also notifies the user's superiors. */
function saveReport(
  backend: Backend,
  { salon, me, announceChange }: Pick<StaffCall, 'salon' | 'me' | 'announceChange'>,
  report: StoredReport,
  change: Change,
) {
  if (!isChangeable(salon, report)) throw new Refusal('INVALID_STATE', '该汇报已被批注，不能修改或删除')
  const { content = report.content, status = report.status, reportUpdTime } = change
  if (report.status === 'SUBMIT' && status === 'SAVE')
    throw new Refusal('INVALID_STATE', '该汇报已提交，不能再存为草稿，修改后请点击“提交”')
  const isSubmitted = status === 'SUBMIT' && report.status !== 'SUBMIT'
  Object.assign(report, { content, status, reportUpdTime, ...(isSubmitted && { submitTime: Date.now() }) })
  announceChange('REPORT', me.shopId)
  if (!isSubmitted) return
  const { id, type, reportDateStart, reportDateEnd } = report
  for (const manager of findSuperiors(salon, me)) {
    notifyStaff(backend, salon, manager.id, {
      title: '汇报',
      text: describeSubmission(me, report),
      module: 'REPORT',
      ext: { type: 'USER_REPORT', id, reportType: type, reportDateStart, reportDateEnd },
    })
  }
}

export const reportRoutes: Routes = withPermission('openReports', ({ forStaff }, backend) => {
  forStaff<typeof getReports>('POST /user/{merchantId}/user_report_query', reportQuery, ({ salon, me, body }) => {
    const { userIds, type, departmentNo, startTime = 0, endTime = Infinity, shopId } = body
    const reports = reportsOf(salon).where(
      report =>
        canReadReport(salon, me, report)
        && report.reportDateStart <= endTime
        && report.reportDateEnd >= startTime
        && (!type || report.type === type)
        && (!departmentNo || report.departmentNo === departmentNo)
        && (!userIds || userIds.some(({ userId }) => Number(userId) === report.userId))
        && (!shopId || salon.staff.get(report.userId)!.shopId === Number(shopId)),
    )
    return page(
      reports.sort((one, other) => other.createTs - one.createTs).map(each => toUserReport(salon, each)),
      body,
    )
  })

  forStaff<typeof getReport>('GET /user/{merchantId}/user_report_detail/:id', ({ salon, me, id }) => {
    const report = reportsOf(salon).get(id)
    if (!report || !canReadReport(salon, me, report)) throw new Refusal('NOT_FOUND', '该汇报已删除，或您没有查看权限')
    const annotations = findAnnotations(salon, report)
    if (report.userId === me.id) for (const annotation of annotations) annotation.isReadByWriter = true
    const withAvatars = annotations.map(each => ({ ...each, avatar: salon.staff.get(each.createUser.id)?.avatar ?? '' }))
    return ok({ ...toUserReport(salon, report), annotations: withAvatars })
  })

  forStaff<typeof createReport>('POST /user/{merchantId}/user_report', reportCreation, call => {
    const {
      salon,
      me,
      role,
      body: { type, reportDateStart, reportDateEnd, content, status },
    } = call
    if (!type || !Object.hasOwn(reportKinds, type) || !reportDateStart || !reportDateEnd || !Array.isArray(content)) {
      throw new Refusal('INVALID_PARAMS', '汇报内容不完整，请重新填写')
    }
    const known = reportsOf(salon).where(
      each => each.userId === me.id && each.type === type && each.reportDateStart === reportDateStart && each.status !== 'DELETED',
    )[0]
    const report =
      known
      ?? reportsOf(salon).add({
        type,
        reportDateStart,
        reportDateEnd,
        content,
        userId: me.id,
        positionNo: role,
        departmentNo: me.departmentNo,
        status: 'SAVE',
        createTs: Date.now(),
        readBy: [],
      })
    saveReport(backend, call, report, { content, status: status === 'SUBMIT' ? 'SUBMIT' : 'SAVE', reportUpdTime: known && Date.now() })
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof updateReport>('PATCH /user/{merchantId}/user_report', reportChange, call => {
    const {
      salon,
      me,
      body: { id, isRead, content, status },
    } = call
    const report = found(reportsOf(salon).get(Number(id)))
    if (isRead === 'Y' && canReadReport(salon, me, report)) {
      if (report.userId !== me.id && !report.readBy.includes(me.id)) {
        report.readBy.push(me.id)
        call.announceChange('REPORT', salon.staff.get(report.userId)!.shopId)
      }
      return ok()
    }
    if (report.userId !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能修改自己的汇报')
    if (status !== 'DELETED' || report.status !== 'DELETED')
      saveReport(backend, call, report, { content, status, reportUpdTime: Date.now() })
    return ok(null, { message: status === 'DELETED' ? '删除成功' : '保存成功' })
  })

  forStaff<typeof getReportFigures>('GET /report/{merchantId}/user_kpi_detail', ({ salon, me, role, query }) => {
    const [from, until] = [Number(query.startTime), Number(query.endTime) + 1]
    if (!(from > 0 && until > from)) throw new Refusal('INVALID_PARAMS', '请选择日期')
    const results = measureKpis(salon.bills.toJSON(), { from, until, shopId: me.shopId, ...reportedWork(me, role) })
    return ok(kpiCodes.map(kpiType => ({ kpiType, kpiCount: Math.round(results[kpiType] * 100) })))
  })
})
