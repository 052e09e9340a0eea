import type { Time } from '@/core/format/dates'
import type { PositionNo, SignedInUser } from '@/core/records/staff'
import type { PageEntries } from '@/core/router/page-entries'
import type { Id } from '@/core/wire'

/** Some of a shop's staff, as pages hand their choice on. */
export interface StaffChoice {
  shop?: { id?: Id }[]
  user?: { id?: Id; userId?: Id; no?: string; name?: string; positionNo?: PositionNo | SignedInUser['managerRole'] }[]
}

declare module '@/core/router/pages' {
  interface Pages {
    logFill: {
      params: {
        /** Whose logs the title says. */
        userName_?: string
        defaultOpt_?: StaffChoice
        /** The first and the last day; today without them. */
        startTime_?: Time
        endTime_?: Time
        /** A bill that is to be written about at once. */
        fromWhere?: Id
      }
      /** Whether something was written. */
      answer: { saved: boolean }
    }
    serviceLog: { params: object }
    /** The staff and the days of the page before. The answer says whether something was written. */
    logStatistics: { params: { defaultOpt_?: StaffChoice; startTime_?: Time; endTime_?: Time }; answer: { saved: boolean } }
    auditTodo: { params: AuditOpening }
    auditReserve: { params: AuditOpening }
    auditLog: {
      params: AuditOpening & {
        /** Begins with the remarks under logs. */
        openAuditLog?: boolean
        /** A push about one log. */
        ext?: { userNo?: string; logId?: Id; shopId?: Id }
      }
    }
  }
}

/** The shop and the days that an audit begins with: `{"ps":{"shopId":3,"startTime":…,"endTime":…}}`. */
interface AuditOpening {
  backParams?: string
}

/** What staff write about visits, and what managers and customers say of it. */
export const serviceLogPages: PageEntries = {
  logFill: () => import('./fill/log-fill.vue'),
  serviceLog: () => import('./log-list/log-list.vue'),
  logStatistics: () => import('./statistics/log-statistics.vue'),
  auditTodo: () => import('./audit/todos/audit-todo.vue'),
  auditLog: () => import('./audit/logs/audit-log.vue'),
  auditReserve: () => import('./audit/bookings/audit-reserve.vue'),
  memberComment: () => import('./reviews/member-comment.vue'),
}
