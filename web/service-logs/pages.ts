import { getNow } from '@/core/format/clock'
import { dayEnd, dayStart, formatTime, periodOf } from '@/core/format/dates'
import { worksAlone } from '@/core/metadata/roles'
import type { ManagerRole, SignedInUser } from '@/core/records/staff'
import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import type { ParamsOf } from '@/core/router/pages'
import { readFlag, readId, readOneOf, readRecord, readTimestamp } from '@/core/router/readers'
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

/**
 * Returns the parameters with which an audit page shows a shop's figures of the current month. Without `shopId`, the page chooses the shop.
 * `use-audit.ts` has the period with which the pages open otherwise.
 */
export function auditParams(shopId?: Id): ParamsOf<'auditLog'> {
  const now = getNow()
  return { backParams: { ps: { shopId, startTime: periodOf('month', now).start, endTime: now } } }
}

const logParams = (
  employee: { id?: Id; name?: string; positionNo?: ManagerRole },
  shopId: Id | undefined,
  time: EpochMs,
): ParamsOf<'logFill'> => ({
  userName_: employee.name,
  defaultOpt_: { shop: [{ id: shopId }], user: [employee] },
  startTime_: dayStart(time),
  endTime_: dayEnd(time),
})
const ownLogParams = ({ id, name, managerRole, shopId }: SignedInUser) => logParams({ id, name, positionNo: managerRole }, shopId, getNow())

const readRole = readOneOf('MERCHANT', 'SHOP', 'FIRST', 'SECOND')

export const serviceLogOpenings: AreaOpenings = {
  tiles: {
    auditLog: (_, shopId) => ({ name: 'auditLog', params: { openAuditLog: true, ...auditParams(shopId) } }),
    serviceLog: (user, shopId) =>
      worksAlone(user) ? { name: 'logFill', params: ownLogParams(user) } : { name: 'serviceLog', params: { shopId } },
    memberComment: (_, shopId) => ({ name: 'memberComment', params: { shopId } }),
  },
  pushes: {
    // Opens a service log, or the customer whose visit has no log yet.
    CUSTOMER_LOG_REMIND({ ext }) {
      const { type, userNo, logId, shopId, customerId: id, consumeTime } = ext
      if (userNo && logId) return { name: 'auditLog', params: { ext: { userNo, logId, shopId } } }
      const day = typeof consumeTime === 'number' ? formatTime(consumeTime) : consumeTime
      return id ? { name: 'memberDetail', params: { customerMessage: { id, type, consumeTime: day } } } : undefined
    },
    LOG_ANNOTATION: ({ ext: { customerId: id, logId } }) =>
      id ? { name: 'memberDetail', params: { customerMessage: { id, logId, selectTab: 4 } } } : undefined,
    LOG_ADD({ ext, user }) {
      const { id, name, managerRole } = user
      const employee = { id: ext.userId ?? id, name, positionNo: readRole(ext.positionNo) ?? managerRole }
      const time = readTimestamp(ext.consumeTime) ?? getNow()
      return { name: 'logFill', params: { ...logParams(employee, ext.shopId, time), fromWhere: ext.billId } }
    },
  },
}
