import { read, write } from '../request/calls'
import type { Id } from '../wire'
import { withoutId } from './convert'

export const getUserRanking = read('GET /report/{merchantId}/user_ranking')
export const getUserRankingDetail = read('GET /report/{merchantId}/user_ranking_detail')
export const getReportUserKpiDetail = read('GET /report/{merchantId}/user_kpi_detail')

/* What staff write about their day, week or month. */
export const queryUserReports = read('POST /user/{merchantId}/user_report_query')
export const getUserReportDetail = read<{ id: Id }>('GET /user/{merchantId}/user_report_detail/:id', {
  sends: withoutId,
})
export const createUserReport = write('POST /user/{merchantId}/user_report', { changes: 'report' })
export const updateUserReport = write('PATCH /user/{merchantId}/user_report', { changes: 'report' })
export const createReportAnnotation = write('POST /user/{merchantId}/annotation', { changes: 'report' })
export const updateReportAnnotation = write('PATCH /user/{merchantId}/annotation', { changes: 'report' })
