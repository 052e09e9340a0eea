import {
  reportFigure,
  userReport,
  type ReportChange,
  type ReportCreation,
  type ReportFigure,
  type reportNoteChange,
  type reportNoteCreation,
  type ReportQuery,
  type UserReport,
} from '@/core/records/report'
import type { ManagerRole } from '@/core/records/staff'
import { read, write } from '@/core/request/calls'
import { list, type RecordOf } from '@/core/request/shape'
import type { EpochMs, Id } from '@/core/wire'

export const getReports = read<ReportQuery, UserReport[]>('POST /user/{merchantId}/user_report_query', {
  returns: list(userReport),
})
export const getReport = read<Id, UserReport>('GET /user/{merchantId}/user_report_detail/:id', { returns: userReport })

/** Creates a report. If the user already has a report of this kind for the period, replaces the content of that report instead. */
export const createReport = write<ReportCreation, null>('POST /user/{merchantId}/user_report', { changes: 'report' })
export const updateReport = write<ReportChange, null>('PATCH /user/{merchantId}/user_report', { changes: 'report' })
export const markReportAsRead = write<Id, null>('PATCH /user/{merchantId}/user_report', { sends: id => ({ id, isRead: 'Y' }) })

export const getReportFigures = read<
  { userId?: Id; shopId?: Id; currentPosition?: ManagerRole; startTime: EpochMs; endTime: EpochMs },
  ReportFigure[]
>('GET /report/{merchantId}/user_kpi_detail', { returns: list(reportFigure) })

export const createReportAnnotation = write<RecordOf<typeof reportNoteCreation>, null>('POST /user/{merchantId}/annotation', {
  changes: 'report',
})
export const updateReportAnnotation = write<RecordOf<typeof reportNoteChange>, null>('PATCH /user/{merchantId}/annotation', {
  changes: 'report',
})
