import type { Customer } from '../records/customer'
import {
  annotatedLogs, customerVisit, serviceBills, serviceLog, staffLogStatus, staffVisits, waitLogs, type AnnotatedLogs, type CustomerVisit,
  type LogAnnotation, type LogTemplate, type ServiceBills, type ServiceLog, type StaffLogStatus, type StaffVisits, type WaitLogs,
} from '../records/service-log'
import { read, write } from '../request/calls'
import { list, shape, text } from '../request/shape'
import type { EpochMs, Id, Paging, YesNo } from '../wire'
import { withWholeDays, type DateRange } from './convert'

/** Selects the logs of a customer, or those of employees whose work a manager looks at. */
export interface ServiceLogQuery extends DateRange, Partial<Paging> {
  customerId?: Id
  shopId?: Id
  departmentNo?: string
  userIds?: Id | string
  userNos?: string
  logTplCode?: string
  /** Questions and the answers that were given to them. */
  logTplParamKeys?: string
  logTplParamValues?: string
  /** The day of a visit. */
  consumeTime?: string
  serviceType?: 'logAudit'
}

const logs = read<ServiceLogQuery, ServiceLog[]>('GET /customer/{merchantId}/log', { returns: list(serviceLog), sends: withWholeDays })
const oneLog = read<Id, ServiceLog[]>('GET /customer/{merchantId}/customer_service_log?id=:id', { returns: list(serviceLog) })

/** The logs of a range of days, or the one with `logId`. */
export const getServiceLogs = (query: ServiceLogQuery & { logId?: Id }) => (query.logId ? oneLog(query.logId) : logs(query))

type UsedTemplate = Pick<LogTemplate, 'code' | 'title'>
/** The templates of a customer's logs, or of those that an employee wrote. */
export const getLogTemplates = read<{ customerId: Id; userId?: Id }, UsedTemplate[]>('GET /customer/{merchantId}/customerlog_tpl', {
  returns: list(shape<UsedTemplate>({ code: text, title: text }, {})),
})

type LinkedBill = Pick<ServiceLog, 'billNo' | 'billId' | 'billUserId'>
/** `null` removes the link to a bill. */
type LogContent = Pick<ServiceLog, 'isVisible' | 'content' | 'consumeTime'> & { [Field in keyof LinkedBill]: LinkedBill[Field] | null }

export const createServiceLog = write<
  LogContent & Pick<ServiceLog, 'logTplCode' | 'logTplName' | 'customerId' | 'customerShopId'> & {
    customer: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  },
  null
>('POST /customer/{merchantId}/log', { changes: 'log' })
/** Changes or deletes a log. */
export const updateServiceLog = write<{ id: Id } & (LogContent | { status: 'DELETED' }), null>('PUT /customer/{merchantId}/log/:id', { changes: 'log' })
export const setServiceLogVisibility = write<{ id: Id; isVisible: YesNo }, null>(
  'PATCH /customer/{merchantId}/log/:id?isVisible=:isVisible', { changes: 'log' },
)
/** Pins a log to the top of the customer's logs, or unpins it. The log's id is the second argument. */
export const setLogTop = write<{ optType: 'TOP' | 'UN_TOP' }, null>('PATCH /customer/{merchantId}/update_top/:id', { changes: 'log' })
/** Reminds an employee to write the log of a visit, whose day is "YYYY-MM-DD". */
export const getLogReminders = write<
  { userId: Id; userNo: string; shopId: Id; customerId: Id; serviceTime: string; billId?: Id }
>('GET /customer/{merchantId}/log_remind', { changes: 'log' })

export interface StaffPeriod extends Paging {
  shopId: Id | null
  userIds: Id[] | null
  startTime: EpochMs
  endTime: EpochMs
}

/** The logs that employees wrote in a period, and how many are missing. */
export const getWaitLogs = read<StaffPeriod, WaitLogs>('POST /customer/{merchantId}/wait_logs', { returns: waitLogs })
/** How many of their visits each employee has written about. */
export const getUserLogsStatus = read<
  StaffPeriod & { orderCloums: 'finishRate' | 'taskCount' | null; orderSorts: 'DESC' },
  StaffLogStatus[]
>('POST /customer/{merchantId}/user_logs_status', { returns: list(staffLogStatus) })

export interface AnnotationQuery extends Partial<Paging> {
  shopId?: Id
  customerId?: Id
  userIds?: Id | string
  departmentNo?: string
  startTime?: EpochMs
  endTime?: EpochMs
  consumeTime?: string
  /** Includes the annotations. */
  isAnnotation?: 'Y'
  /** The same for the results of a phase plan. */
  isViQuery?: 'Y'
  logTplCode?: string
}

export const getAnnotationLogs = read<AnnotationQuery, AnnotatedLogs>('GET /customer/{merchantId}/annotation_log', { returns: annotatedLogs })
/** Marks the logs that a query returns as read by the signed-in user. */
export const markLogRead = write<AnnotationQuery, null>('POST /customer/{merchantId}/read_log')
export const createLogAnnotation = write<Pick<LogAnnotation, 'logId' | 'shopId' | 'content' | 'imgs'>, null>(
  'POST /customer/{merchantId}/log_annotation', { changes: 'log' },
)
/** The annotation's id is the second argument. */
export const updateLogAnnotation = write<Partial<Pick<LogAnnotation, 'id' | 'logId' | 'shopId' | 'content' | 'imgs' | 'status'>>, null>(
  'PATCH /customer/{merchantId}/log_annotation/:id', { changes: 'log' },
)

export interface ServiceBillQuery extends Paging {
  shopId?: Id | null
  customerId?: Id
  userIds?: Id[] | null
  startTime?: EpochMs
  endTime?: EpochMs
  /** Only bills with a log, or without one. */
  isFill?: YesNo
}

/** The bills that a log can be linked to. */
export const queryServiceLogBills = read<ServiceBillQuery, ServiceBills>('POST /customer/{merchantId}/service_log', { returns: serviceBills })
/** A customer's visits. */
export const getCustomerServiceTimes = read<Paging & { customerId: Id; shopId?: Id; userId?: Id }, CustomerVisit[]>(
  'GET /cashier/{merchantId}/customer_service_time', { returns: list(customerVisit) },
)
/** An employee's visits: all, those without a log (`type` "N"), or those of other shops' customers. */
export const getUserServiceTimes = read<
  { startTs: EpochMs; endTs: EpochMs; shopIdList?: Id | string; departmentNo?: string; userId?: Id; type?: 'N'; isCrossShop?: 'Y' },
  StaffVisits
>('GET /cashier/{merchantId}/user_service_times', { returns: staffVisits })
