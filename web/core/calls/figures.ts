import {
  actionSummary, logSummary, bookingSummary, type ActionSummary, type LogSummary, type BookingSummary,
} from '../records/audit'
import type { CustomerScope } from '../records/customer-lists'
import type { KpiTotals } from '../records/kpi'
import { read } from '../request/calls'
import { asSent, dictionary, list, number, orNull, shape, text } from '../request/shape'
import type { EpochMs, Id } from '../wire'
import { withWholeDays, type AuditQuery } from './convert'
import type { ServiceBillQuery, ServiceLogQuery } from './service-logs'

/*
 * Counts and summaries of all subjects. The home page shows them; the calls that return whole records are in other files, so that
 * home doesn't load their descriptions.
 */

interface KpiScope {
  /** Ids, joined with commas. */
  shopIdList: string
  departmentNo: string
  /** Limits the figures to an employee in one of their positions. */
  positionNo?: string
  userId?: Id
}
/** The figures of this month and today. */
export const getUserKpiTotal = read<KpiScope, KpiTotals>('GET /cashier/{merchantId}/user_kpi/total', {
  returns: dictionary(number<number>),
})

export interface EventScope {
  shopId?: Id | string
  departments?: string
  /** Employee ids, joined with commas. */
  adviserNos?: string
  beauticianNos?: string
}

/** Counts by name, such as `birthActionCount`, and `birthActionNewCount` for the new ones among them. */
export const getEventCount = read<EventScope, Record<string, number>>('GET /customer/{merchantId}/event_num', {
  returns: dictionary(number<number>),
})

/** `statusList` contains booking states, joined with commas. */
export const getBookingCount = read<
  { shopId?: Id; startTime?: EpochMs; endTime?: EpochMs; statusList?: string; userNos?: string; userId?: Id },
  number | null
>('GET /reservation/{merchantId}/reservation_num', { returns: orNull(number<number>) })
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
/** The number of bills that a log can be linked to is the reply's `count`. */
export const countServiceLogBills = read<ServiceBillQuery, unknown>('POST /customer/{merchantId}/service_log', { returns: orNull(asSent) })

/** The number of customers recently assigned to the signed-in user. */
export const getDistributionCount = read<CustomerScope & { userNos?: string[] }, number | null>(
  'GET /customer/{merchantId}/num_of_distribution_new', { returns: orNull(number<number>) },
)
export const getWechatUnreadCount = read<{ shopId: Id; no?: string; userNos?: string }, number | null>('GET /wechat/{merchantId}/un_read_count', {
  returns: orNull(number<number>),
})

interface ModuleCount {
  module: string
  count: number
}
/** The number of open tasks in each of the given modules. */
export const getUserActionCounts = read<{ module: string; params: object }[], ModuleCount[]>('POST /user/{merchantId}/userAction', {
  returns: list(shape<ModuleCount>({ module: text, count: number }, {})),
})
