import {
  reportFigure, userReport, type ReportAnnotation, type ReportFigure, type ReportKind, type UserReport,
} from '../records/report'
import type { ManagerRole } from '../records/staff'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import type { EpochMs, Id, Paging } from '../wire'

export interface ReportQuery {
  /** The writers; `null` for all whose reports the user can see. */
  userIds: { userId?: Id; positionNo?: ManagerRole }[] | null
  type: ReportKind | null
  departmentNo?: string | null
  startTime: EpochMs
  endTime: EpochMs
  /** Only for head office. */
  shopId?: Id
}
/** Reports that cover a part of a period, the latest first. */
export const getReports = read<ReportQuery & Partial<Paging>, UserReport[]>(
  'POST /user/{merchantId}/user_report_query', { returns: list(userReport) })
export const getReport = read<Id, UserReport>('GET /user/{merchantId}/user_report_detail/:id', { returns: userReport })

type Written = 'type' | 'reportDateStart' | 'reportDateEnd' | 'status' | 'content'
/** Creates a report. The server keeps one for each writer, kind and period. */
export const createReport = write<Pick<UserReport, Written | 'positionNo'> & { departmentNo: string | null }, null>(
  'POST /user/{merchantId}/user_report', { changes: 'report' })
/** Changes a report, deletes it with the status "DELETED", or marks it as read. */
export const updateReport = write<Pick<UserReport, 'id'> & Partial<Pick<UserReport, Written | 'isRead'>>, null>(
  'PATCH /user/{merchantId}/user_report', { changes: 'report' })

/** The user's own figures of a period. */
export const getReportFigures = read<
  { userId?: Id; shopId?: Id; currentPosition?: ManagerRole; startTime: EpochMs; endTime: EpochMs },
  ReportFigure[]
>('GET /report/{merchantId}/user_kpi_detail', { returns: list(reportFigure) })

type Note = Pick<ReportAnnotation, 'content' | 'imgs'>
export const createReportAnnotation = write<Note & { reportId: Id }, null>('POST /user/{merchantId}/annotation', { changes: 'report' })
export const updateReportAnnotation = write<Note & { id: Id; status?: 'DELETED' }, null>(
  'PATCH /user/{merchantId}/annotation', { changes: 'report' })
