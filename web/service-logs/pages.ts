import type { PageEntries } from '@/core/router/page-entries'
import { readFlag, readId, readRecord, readTimestamp } from '@/core/router/readers'
import type { EpochMs, Id } from '@/core/wire'
import { readSelection, type SelectionParams } from '@/salon/shop-bar/selection-params'

declare module '@/core/router/pages' {
  interface Pages {
    logFill: {
      params: {
        /** The employee's name, for the title. */
        userName_?: string
        defaultOpt_?: SelectionParams
        /** The first and last day; by default today. */
        startTime_?: EpochMs
        endTime_?: EpochMs
        /** The id of a bill: opens the form for its log at once. */
        fromWhere?: Id
      }
    }
    serviceLog: { params: { shopId?: Id } }
    logStatistics: { params: { defaultOpt_?: SelectionParams; startTime_?: EpochMs; endTime_?: EpochMs } }
    auditTodo: { params: AuditOpening }
    auditReserve: { params: AuditOpening }
    auditLog: {
      params: AuditOpening & {
        /** Opens the annotations at once. */
        openAuditLog?: boolean
        /** Shows only this log. */
        ext?: { userNo?: string; logId?: Id; shopId?: Id }
        /** The shop, department and period to start with. */
        search?: AuditPeriod
      }
    }
    memberComment: { params: { shopId?: Id } }
  }
}

/** The shop and the days that an audit starts with. */
export interface AuditPeriod {
  shopId?: Id
  departmentNo?: string
  startTime?: EpochMs
  endTime?: EpochMs
}
interface AuditOpening {
  backParams?: { ps?: AuditPeriod }
}

const logReaders = { defaultOpt_: readSelection, startTime_: readTimestamp, endTime_: readTimestamp }
const readPeriod = readRecord<AuditPeriod>({ shopId: readId, startTime: readTimestamp, endTime: readTimestamp })
const auditReaders = { backParams: readRecord<{ ps?: AuditPeriod }>({ ps: readPeriod }) }

export const serviceLogPages = {
  logFill: { load: () => import('./fill/log-fill.vue'), reads: { ...logReaders, fromWhere: readId } },
  serviceLog: { load: () => import('./log-list/log-list.vue'), reads: { shopId: readId } },
  logStatistics: { load: () => import('./statistics/log-statistics.vue'), reads: logReaders },
  auditTodo: { load: () => import('./audit/todos/audit-todo.vue'), reads: auditReaders },
  auditLog: {
    load: () => import('./audit/logs/audit-log.vue'),
    reads: { ...auditReaders, search: readPeriod, openAuditLog: readFlag, ext: readRecord({ logId: readId, shopId: readId }) },
  },
  auditReserve: { load: () => import('./audit/bookings/audit-reserve.vue'), reads: auditReaders },
  memberComment: { load: () => import('./reviews/member-comment.vue'), reads: { shopId: readId } },
} satisfies PageEntries
