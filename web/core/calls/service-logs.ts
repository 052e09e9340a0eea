import type { Customer } from '../records/customer'
import {
  annotatedLogs,
  customerVisit,
  serviceBills,
  serviceLog,
  staffLogStatus,
  staffVisits,
  waitLogs,
  type AnnotatedLogs,
  type CustomerVisit,
  type LogAnnotation,
  type LogTemplate,
  type ServiceBills,
  type ServiceLog,
  type StaffLogStatus,
  type StaffVisits,
  type WaitLogs,
} from '../records/service-log'
import { read, write } from '../request/calls'
import { list, shape, text } from '../request/shape'
import type { CommaSeparated, EpochMs, Id, Paging, YesNo } from '../wire'
import { withWholeDays, type DateRange } from './convert'

export interface ServiceLogQuery extends DateRange, Partial<Paging> {
  customerId?: Id
  shopId?: Id
  departmentNo?: string
  userIds?: Id | string
  userNos?: CommaSeparated
  logTplCode?: string
  /** The questions to search in. `logTplParamValues` contains the answers to find. */
  logTplParamKeys?: string
  logTplParamValues?: string
  consumeTime?: string
  serviceType?: 'logAudit'
}

const logs = read<ServiceLogQuery, ServiceLog[]>('GET /customer/{merchantId}/log', { returns: list(serviceLog), sends: withWholeDays })
const oneLog = read<Id, ServiceLog[]>('GET /customer/{merchantId}/customer_service_log?id=:id', { returns: list(serviceLog) })

/** Loads the service logs of a period, or a single one by `logId`. */
export const getServiceLogs = (query: ServiceLogQuery & { logId?: Id }) => (query.logId ? oneLog(query.logId) : logs(query))

type UsedTemplate = Pick<LogTemplate, 'code' | 'title'>
/** Loads the templates that a customer's logs were written with, or only those that an employee used. */
export const getLogTemplates = read<{ customerId: Id; userId?: Id }, UsedTemplate[]>('GET /customer/{merchantId}/customerlog_tpl', {
  returns: list(shape({ code: text, title: text })),
})

type LinkedBill = Pick<ServiceLog, 'billNo' | 'billId' | 'billUserId'>
/** The fields of a log that can be changed. `null` removes the link to the bill. */
type LogContent = Pick<ServiceLog, 'isVisible' | 'content' | 'consumeTime'> & { [Field in keyof LinkedBill]: LinkedBill[Field] | null }

export const createServiceLog = write<
  LogContent
    & Pick<ServiceLog, 'logTplCode' | 'logTplName' | 'customerId' | 'customerShopId'> & {
      customer: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
    },
  null
>('POST /customer/{merchantId}/log', { changes: 'log' })
export const updateServiceLog = write<{ id: Id } & (LogContent | { status: 'DELETED' }), null>('PUT /customer/{merchantId}/log/:id', {
  changes: 'log',
})
export const setServiceLogVisibility = write<{ id: Id; isVisible: YesNo }, null>(
  'PATCH /customer/{merchantId}/log/:id?isVisible=:isVisible',
  { changes: 'log' },
)
/** Pins a service log to the top of the customer's logs, or unpins it: `setLogTop({ optType: 'TOP' }, id)`. */
export const setLogTop = write<{ optType: 'TOP' | 'UN_TOP' }, null>('PATCH /customer/{merchantId}/update_top/:id', { changes: 'log' })
/** Sends an employee a reminder to write the log of a visit. `serviceTime` is the day of the visit: "2026-03-09". */
export const getLogReminders = write<{ userId: Id; userNo: string; shopId: Id; customerId: Id; serviceTime: string; billId?: Id }>(
  'GET /customer/{merchantId}/log_remind',
  { changes: 'log' },
)

export interface StaffPeriod extends Paging {
  shopId: Id | null
  userIds: Id[] | null
  startTime: EpochMs
  endTime: EpochMs
}

/** Loads the service logs that employees wrote in a period, and the number of visits without a log. */
export const getWaitLogs = read<StaffPeriod, WaitLogs>('POST /customer/{merchantId}/wait_logs', { returns: waitLogs })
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
  isAnnotation?: 'Y'
  /** "Y" includes the annotations on results of phase plans. */
  isViQuery?: 'Y'
  logTplCode?: string
}

export const getAnnotationLogs = read<AnnotationQuery, AnnotatedLogs>('GET /customer/{merchantId}/annotation_log', {
  returns: annotatedLogs,
})
/** Marks the service logs that match the query as read by the signed-in user. */
export const markLogRead = write<AnnotationQuery, null>('POST /customer/{merchantId}/read_log')
export const createLogAnnotation = write<Pick<LogAnnotation, 'logId' | 'shopId' | 'content' | 'imgs'>, null>(
  'POST /customer/{merchantId}/log_annotation',
  { changes: 'log' },
)
/** Changes or deletes an annotation: `updateLogAnnotation(change, id)`. */
export const updateLogAnnotation = write<Partial<Pick<LogAnnotation, 'id' | 'logId' | 'shopId' | 'content' | 'imgs' | 'status'>>, null>(
  'PATCH /customer/{merchantId}/log_annotation/:id',
  { changes: 'log' },
)

export interface ServiceBillQuery extends Paging {
  shopId?: Id | null
  customerId?: Id
  userIds?: Id[] | null
  startTime?: EpochMs
  endTime?: EpochMs
  /** "Y" for bills with a service log, "N" for those without one. */
  isFill?: YesNo
}

/** Loads the bills that a service log can be linked to. */
export const queryServiceLogBills = read<ServiceBillQuery, ServiceBills>('POST /customer/{merchantId}/service_log', {
  returns: serviceBills,
})
export const getCustomerServiceTimes = read<Paging & { customerId: Id; shopId?: Id; userId?: Id }, CustomerVisit[]>(
  'GET /cashier/{merchantId}/customer_service_time',
  { returns: list(customerVisit) },
)
/** Loads an employee's visits. `type` "N" selects those without a service log. */
export const getUserServiceTimes = read<
  { startTs: EpochMs; endTs: EpochMs; shopIdList?: Id | string; departmentNo?: string; userId?: Id; type?: 'N'; isCrossShop?: 'Y' },
  StaffVisits
>('GET /cashier/{merchantId}/user_service_times', { returns: staffVisits })
