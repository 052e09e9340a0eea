import { reportFigure, userReport, type ReportAnnotation, type ReportFigure, type ReportKind, type UserReport } from '@/core/records/report'
import type { ManagerRole } from '@/core/records/staff'
import { read, write } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { EpochMs, Id, Paging } from '@/core/wire'

export interface ReportQuery {
  /** The authors of the reports. `null` for all authors whose reports the user can see. */
  userIds: { userId?: Id; positionNo?: ManagerRole }[] | null
  type: ReportKind | null
  departmentNo?: string | null
  startTime: EpochMs
  endTime: EpochMs
  /** Id of the shop. Only needed by users of head office. */
  shopId?: Id
}
export const getReports = read<ReportQuery & Partial<Paging>, UserReport[]>('POST /user/{merchantId}/user_report_query', {
  returns: list(userReport),
})
export const getReport = read<Id, UserReport>('GET /user/{merchantId}/user_report_detail/:id', { returns: userReport })

type Written = 'type' | 'reportDateStart' | 'reportDateEnd' | 'status' | 'content'
/** Creates a report. Each employee can have only one report of a kind for a period. */
export const createReport = write<Pick<UserReport, Written | 'positionNo'> & { departmentNo: string | null }, null>(
  'POST /user/{merchantId}/user_report',
  { changes: 'report' },
)
export const updateReport = write<Pick<UserReport, 'id'> & Partial<Pick<UserReport, Written | 'isRead'>>, null>(
  'PATCH /user/{merchantId}/user_report',
  { changes: 'report' },
)

export const getReportFigures = read<
  { userId?: Id; shopId?: Id; currentPosition?: ManagerRole; startTime: EpochMs; endTime: EpochMs },
  ReportFigure[]
>('GET /report/{merchantId}/user_kpi_detail', { returns: list(reportFigure) })

type Note = Pick<ReportAnnotation, 'content' | 'imgs'>
export const createReportAnnotation = write<Note & { reportId: Id }, null>('POST /user/{merchantId}/annotation', { changes: 'report' })
export const updateReportAnnotation = write<Note & { id: Id; status?: 'DELETED' }, null>('PATCH /user/{merchantId}/annotation', {
  changes: 'report',
})
