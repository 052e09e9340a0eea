import type { createReportAnnotation, updateReportAnnotation } from '@/targets/calls/reports'
import { reportNoteChange, reportNoteCreation } from '@/core/records/report'
import { type Routes, withPermission } from '../../api'
import { parseAnnotation } from '../../parse-annotation'
import { notifyStaff } from '../../notifications/notify-staff'
import { found, ok, Refusal } from '../../replies'
import { refuseUnless } from '../../sign-in/roles'
import { canReadReport, findAnnotations, reportAnnotationsOf, reportsOf } from './staff-reports'

export const reportAnnotationRoutes: Routes = withPermission('openReports', ({ forStaff }, backend) => {
  forStaff<typeof createReportAnnotation>(
    'POST /user/{merchantId}/annotation',
    reportNoteCreation,
    ({ salon, me, body, announceChange }) => {
      refuseUnless(me, 'reviewReports')
      const report = found(reportsOf(salon).get(Number(body.reportId)))
      if (report.status !== 'SUBMIT' || !canReadReport(salon, me, report)) throw new Refusal('AUTHORITY_FAIL', '只能批注已提交的汇报')
      const text = parseAnnotation(body)
      if (findAnnotations(salon, report).some(({ createUser }) => createUser.id === me.id))
        throw new Refusal('INVALID_STATE', '您已批注过该汇报')
      const { id: reportId, userId, type, reportDateStart, reportDateEnd } = report
      reportAnnotationsOf(salon).add({
        ...text,
        reportId,
        createUser: { id: me.id, name: me.name },
        createTs: Date.now(),
        status: 'NORMAL',
        isReadByWriter: userId === me.id,
      })
      announceChange('REPORT', salon.staff.get(userId)!.shopId)
      if (userId !== me.id) {
        notifyStaff(backend, salon, userId, {
          title: '汇报批注',
          text: `${me.name}批注了您的汇报`,
          module: 'REPORT',
          ext: { type: 'USER_REPORT', id: reportId, reportType: type, reportDateStart, reportDateEnd },
        })
      }
      return ok(null, { message: '操作成功' })
    },
  )

  forStaff<typeof updateReportAnnotation>(
    'PATCH /user/{merchantId}/annotation',
    reportNoteChange,
    ({ salon, me, body, announceChange }) => {
      const annotation = found(reportAnnotationsOf(salon).get(Number(body.id)))
      if (annotation.createUser.id !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能修改自己的批注')
      if (body.status === 'DELETED') annotation.status = 'DELETED'
      else if (annotation.status === 'DELETED') throw new Refusal('NOT_FOUND', '该批注已经被删除')
      else Object.assign(annotation, parseAnnotation(body))
      announceChange('REPORT', salon.staff.get(reportsOf(salon).get(annotation.reportId)!.userId)!.shopId)
      return ok(null, { message: '操作成功' })
    },
  )
})
