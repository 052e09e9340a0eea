import type { LogSummary, VisitToLog } from '../records/audit'
import type { Customer } from '../records/customer'
import type { CustomerVisit, LogAnnotation, LogTemplate, ServiceBill, ServiceLog } from '../records/service-log'
import type { PositionNo } from '../records/staff'
import { read, write } from '../request/calls'
import type { EpochMs, Id, YesNo } from '../wire'
import { withWholeDays, type AuditQuery, type DateRange } from './convert'

interface Page {
  pageNum: number
  pageSize: number
}

/** Those of a customer, or of the staff that a manager looks at. */
export interface ServiceLogQuery extends DateRange, Partial<Page> {
  customerId?: Id
  shopId?: Id
  departmentNo?: string
  userIds?: Id | string
  userNos?: string
  logTplCode?: string
  /** What was answered to which questions. */
  logTplParamKeys?: string
  logTplParamValues?: string
  /** The day of a visit. */
  consumeTime?: string
  serviceType?: 'logAudit'
}

const logs = read<ServiceLogQuery, ServiceLog[]>('GET /customer/{merchantId}/log', { sends: withWholeDays })
const oneLog = read<Id, ServiceLog[]>('GET /customer/{merchantId}/customer_service_log?id=:id')

/** The logs of a range of days, or with `logId` that one. */
export const getServiceLogs = (query: ServiceLogQuery & { logId?: Id }) => (query.logId ? oneLog(query.logId) : logs(query))

/** The templates by which a customer's logs have been written. */
export const getLogTemplates = read<{ customerId: Id }, Pick<LogTemplate, 'code' | 'title'>[]>('GET /customer/{merchantId}/customerlog_tpl')

type Bill = Pick<ServiceLog, 'billNo' | 'billId' | 'billUserId'>
/** Null says that it no longer belongs to a bill. */
type Written = Pick<ServiceLog, 'isVisible' | 'content' | 'consumeTime'> & { [Field in keyof Bill]: Bill[Field] | null }

export const createServiceLog = write<
  Written & Pick<ServiceLog, 'logTplCode' | 'logTplName' | 'customerId' | 'customerShopId'> & {
    customer: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  },
  null
>('POST /customer/{merchantId}/log', { changes: 'log' })
/** Changes a log, or deletes it. */
export const updateServiceLog = write<{ id: Id } & (Written | { status: 'DELETED' }), null>('PUT /customer/{merchantId}/log/:id', { changes: 'log' })
export const setServiceLogVisibility = write<{ id: Id; isVisible: YesNo }, null>(
  'PATCH /customer/{merchantId}/log/:id?isVisible=:isVisible', { changes: 'log' },
)
/** Keeps a log at the top of the customer's, or no longer. The log's id is the second argument. */
export const setLogTop = write<{ optType: 'TOP' | 'UN_TOP' }, null>('PATCH /customer/{merchantId}/update_top/:id', { changes: 'log' })
export const getCustomerLogSummary = read<
  AuditQuery & Pick<ServiceLogQuery, 'userNos' | 'logTplCode' | 'logTplParamKeys' | 'logTplParamValues'>,
  LogSummary
>('GET /customer/{merchantId}/customer_log_summary', { sends: withWholeDays })
/** Reminds a member of staff to write about a visit; its day is "YYYY-MM-DD". */
export const getLogReminders = read<
  { userId: Id; userNo: string; shopId: Id; customerId: Id; serviceTime: string; billId?: Id },
  null
>('GET /customer/{merchantId}/log_remind')

export interface StaffPeriod extends Page {
  shopId: Id | null
  userIds: Id[] | null
  startTime: EpochMs
  endTime: EpochMs
}

/** What staff have written in a time, and how much they haven't yet. */
export const getWaitLogs = read<
  StaffPeriod,
  { logs?: ServiceLog[] | null; logFillStatus?: { waitCount: number; finishCount: number; finishRate: number } }
>('POST /customer/{merchantId}/wait_logs')
/** The same as figures of each member of staff. */
export const getUserLogsStatus = read<
  StaffPeriod & { orderCloums: 'finishRate' | 'taskCount' | null; orderSorts: 'DESC' },
  { id: Id; name: string; positionNo?: PositionNo; taskCount: number; fillCount: number; unFillCount: number }[]
>('POST /customer/{merchantId}/user_logs_status')

export interface AnnotationQuery extends Partial<Page> {
  shopId?: Id
  customerId?: Id
  userIds?: Id | string
  departmentNo?: string
  startTime?: EpochMs
  endTime?: EpochMs
  consumeTime?: string
  /** With the annotations. */
  isAnnotation?: 'Y'
}

export const getAnnotationLogs = read<
  AnnotationQuery,
  { logTotal?: number; newLogNum?: number; annotationNum?: number; logs?: ServiceLog[] | null }
>('GET /customer/{merchantId}/annotation_log')
/** The signed-in person has seen what this question answers. */
export const markLogRead = write<AnnotationQuery, null>('POST /customer/{merchantId}/read_log')
export const createLogAnnotation = write<Pick<LogAnnotation, 'logId' | 'shopId' | 'content' | 'imgs'>, null>(
  'POST /customer/{merchantId}/log_annotation', { changes: 'log' },
)
/** The annotation's id is the second argument. */
export const updateLogAnnotation = write<Partial<Pick<LogAnnotation, 'id' | 'logId' | 'shopId' | 'content' | 'imgs' | 'status'>>, null>(
  'PATCH /customer/{merchantId}/log_annotation/:id', { changes: 'log' },
)

export interface ServiceBillQuery extends Page {
  shopId?: Id | null
  customerId?: Id
  userIds?: Id[] | null
  startTime?: EpochMs
  endTime?: EpochMs
  /** Only those with a log, or without one. */
  isFill?: YesNo
}

/** The bills a log can be tied to. */
export const queryServiceLogBills = read<ServiceBillQuery, { list: ServiceBill[]; unFillCount?: number; fillCount?: number }>('POST /customer/{merchantId}/service_log')
/** A customer's visits. */
export const getCustomerServiceTimes = read<Page & { customerId: Id; shopId?: Id; userId?: Id }, CustomerVisit[]>(
  'GET /cashier/{merchantId}/customer_service_time',
)
/** The visits of a member of staff: all of them, those she hasn't written about (`type` "N"), or those in other shops. */
export const getUserServiceTimes = read<
  { startTs: EpochMs; endTs: EpochMs; shopIdList?: Id | string; departmentNo?: string; userId?: Id; type?: 'N'; isCrossShop?: 'Y' },
  { unLogCount?: number; logCount?: number; logRate?: number; userServiceList?: (VisitToLog & { customer?: Customer })[] | null }
>('GET /cashier/{merchantId}/user_service_times')
