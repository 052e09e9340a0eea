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
  type AnnotationQuery,
  type LogAnnotationChange,
  type LogAnnotationCreation,
  type LogChange,
  type LogCreation,
  type logStatusQuery,
  type logPin,
  type LogTemplate,
  type logVisibility,
  type ServiceBillQuery,
  type ServiceBills,
  type ServiceLog,
  type StaffLogStatus,
  type StaffPeriod,
  type StaffVisits,
  type WaitLogs,
} from '../records/service-log'
import { read, write } from '../request/calls'
import { list, shape, text, type RecordOf } from '../request/shape'
import type { CommaSeparated, EpochMs, Id, Paging } from '../wire'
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

export const getServiceLogs = (query: ServiceLogQuery & { logId?: Id }) => (query.logId ? oneLog(query.logId) : logs(query))

type UsedTemplate = Pick<LogTemplate, 'code' | 'title'>
/** Loads the templates that a customer's logs were written with, or only those that an employee used. */
export const getLogTemplates = read<{ customerId: Id; userId?: Id }, UsedTemplate[]>('GET /customer/{merchantId}/customerlog_tpl', {
  returns: list(shape({ code: text, title: text })),
})

export const createServiceLog = write<LogCreation, null>('POST /customer/{merchantId}/log', { changes: 'log' })
export const updateServiceLog = write<LogChange, null>('PUT /customer/{merchantId}/log/:id', { changes: 'log', isReplacement: true })
export const setServiceLogVisibility = write<RecordOf<typeof logVisibility>, null>(
  'PATCH /customer/{merchantId}/log/:id?isVisible=:isVisible',
  { changes: 'log' },
)
/** Pins a service log to the top of the customer's logs, or unpins it: `setLogTop({ optType: 'TOP' }, id)`. */
export const setLogTop = write<RecordOf<typeof logPin>, null>('PATCH /customer/{merchantId}/update_top/:id', { changes: 'log' })
/** Sends an employee a reminder to write the log of a visit. `serviceTime` is the day of the visit: "2026-03-09". */
export const getLogReminders = write<{ userId: Id; userNo: string; shopId?: Id; customerId: Id; serviceTime: string; billId?: Id }>(
  'GET /customer/{merchantId}/log_remind',
  { changes: 'log' },
)

/** Loads the service logs that employees wrote in a period, and the number of visits without a log. */
export const getWaitLogs = read<StaffPeriod, WaitLogs>('POST /customer/{merchantId}/wait_logs', { returns: waitLogs })
export const getUserLogsStatus = read<RecordOf<typeof logStatusQuery>, StaffLogStatus[]>('POST /customer/{merchantId}/user_logs_status', {
  returns: list(staffLogStatus),
})

export const getAnnotationLogs = read<AnnotationQuery, AnnotatedLogs>('GET /customer/{merchantId}/annotation_log', {
  returns: annotatedLogs,
})
/** Marks the annotations of all service logs that match the query as read by the signed-in user. */
export const markLogRead = write<AnnotationQuery, null>('POST /customer/{merchantId}/read_log')
export const createLogAnnotation = write<LogAnnotationCreation, null>('POST /customer/{merchantId}/log_annotation', { changes: 'log' })
/** Changes or deletes an annotation: `updateLogAnnotation(change, id)`. */
export const updateLogAnnotation = write<LogAnnotationChange, null>('PATCH /customer/{merchantId}/log_annotation/:id', { changes: 'log' })

export const queryServiceLogBills = read<ServiceBillQuery, ServiceBills>('POST /customer/{merchantId}/service_log', {
  returns: serviceBills,
})
export const getCustomerServiceTimes = read<Paging & { customerId: Id; shopId?: Id; userId?: Id }, CustomerVisit[]>(
  'GET /cashier/{merchantId}/customer_service_time',
  { returns: list(customerVisit) },
)
/** Loads the visits that employees have served. `type` "N" selects visits without a service log. */
export const getUserServiceTimes = read<
  { startTs: EpochMs; endTs: EpochMs; shopIdList?: Id | string; departmentNo?: string; userId?: Id; type?: 'N'; isCrossShop?: 'Y' },
  StaffVisits
>('GET /cashier/{merchantId}/user_service_times', { returns: staffVisits })
