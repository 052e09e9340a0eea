import type { PageEntries } from '@/core/router/page-entries'
import { readFlag, readId, readRecord, readTimestamp } from '@/core/router/readers'
import type { EpochMs, Id } from '@/core/wire'
import { readSelection, type SelectionParams } from '@/salon/shop-bar/selection-params'

declare module '@/core/router/pages' {
  interface Pages {
    logFill: {
      params: {
        userName_?: string
        defaultOpt_?: SelectionParams
        /** First day of the period, today by default. `endTime_` is the last day. */
        startTime_?: EpochMs
        endTime_?: EpochMs
        /** Id of a bill whose log the user should write. The page opens with the form. */
        fromWhere?: Id
      }
    }
    serviceLog: { params: { shopId?: Id } }
    logStatistics: { params: { defaultOpt_?: SelectionParams; startTime_?: EpochMs; endTime_?: EpochMs } }
    auditTodo: { params: AuditOpening }
    auditReserve: { params: AuditOpening }
    auditLog: {
      params: AuditOpening & {
        openAuditLog?: boolean
        ext?: { userNo?: string; logId?: Id; shopId?: Id }
        search?: AuditPeriod
      }
    }
    memberComment: { params: { shopId?: Id } }
  }
}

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
  logFill: { load: () => import('./missing-logs/log-fill.vue'), reads: { ...logReaders, fromWhere: readId } },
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
