import { actionSummary, logSummary, bookingSummary, type ActionSummary, type LogSummary, type BookingSummary } from '../records/audit'
import type { CustomerScope } from '../records/customer-lists'
import type { countedModules, KpiTotals } from '../records/kpi'
import { read } from '../request/calls'
import type { ServiceBillQuery } from '../records/service-log'
import { asSent, dictionary, list, needed, number, orNull, shape, text, type RecordOf } from '../request/shape'
import type { CommaSeparated, EpochMs, Id } from '../wire'
import { withWholeDays, type AuditQuery } from './convert'
import type { ServiceLogQuery } from './service-logs'

/**
 * Calls that load counts and summaries, mostly for the home page. They are in a file of their own, so that the home page
 * doesn't download the descriptions of whole records.
 */

interface KpiScope {
  shopIdList: CommaSeparated
  departmentNo: string
  /** Position of the employee `userId`. If both fields are missing, the figures are those of the whole shop. */
  positionNo?: string
  userId?: Id
}
export const getUserKpiTotal = read<KpiScope, KpiTotals>('GET /cashier/{merchantId}/user_kpi/total', {
  returns: dictionary(number),
})

export interface EventScope {
  shopId?: Id | string
  departments?: CommaSeparated
  adviserNos?: CommaSeparated
  beauticianNos?: CommaSeparated
}

/** Returns the numbers of open events, such as `birthActionCount`, and of new events, such as `birthActionNewCount`. */
export const getEventCount = read<EventScope, Record<string, number>>('GET /customer/{merchantId}/event_num', {
  returns: dictionary(number),
})

export const getBookingCount = read<
  { shopId?: Id; startTime?: EpochMs; endTime?: EpochMs; statusList?: CommaSeparated; userNos?: CommaSeparated; userId?: Id },
  number | null
>('GET /reservation/{merchantId}/reservation_num', { returns: orNull(number) })
export const getBookingSummary = read<AuditQuery, BookingSummary>('GET /reservation/{merchantId}/reservation_summary', {
  returns: bookingSummary,
  sends: withWholeDays,
})

export const getCustomerActionSummary = read<AuditQuery, ActionSummary>('GET /customer/{merchantId}/customer_action_summary', {
  returns: actionSummary,
  sends: withWholeDays,
})
export const getCustomerLogSummary = read<
  AuditQuery & Pick<ServiceLogQuery, 'userNos' | 'logTplCode' | 'logTplParamKeys' | 'logTplParamValues'>,
  LogSummary
>('GET /customer/{merchantId}/customer_log_summary', { returns: logSummary, sends: withWholeDays })
/** Counts the bills that a service log can be linked to. The number is the reply's `count`. */
export const countServiceLogBills = read<ServiceBillQuery, unknown>('POST /customer/{merchantId}/service_log', { returns: orNull(asSent) })

/** Returns the number of customers who were recently assigned to the signed-in user. */
export const getDistributionCount = read<CustomerScope & { userNos?: string[] }, number | null>(
  'GET /customer/{merchantId}/num_of_distribution_new',
  { returns: orNull(number) },
)
export const getWechatUnreadCount = read<{ shopId: Id; no?: string; userNos?: CommaSeparated }, number | null>(
  'GET /wechat/{merchantId}/un_read_count',
  {
    returns: orNull(number),
  },
)

interface ModuleCount {
  module: string
  count: number
}
/** Returns the number of open tasks in each module, such as approvals. */
export const getUserActionCounts = read<RecordOf<typeof countedModules>, ModuleCount[]>('POST /user/{merchantId}/userAction', {
  returns: list(shape({ module: text, count: needed(number) })),
})
