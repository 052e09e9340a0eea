import type { CustomerVisit, ServiceBill } from '../records/service-log'
import { read, write } from '../request/calls'
import type { Id, YesNo } from '../wire'
import { withWholeDays, type DateRange } from './convert'

const logs = read<DateRange>('GET /customer/{merchantId}/log', { sends: withWholeDays })
const oneLog = read<Id>('GET /customer/{merchantId}/customer_service_log?id=:id')

/** The logs of a range of days, or with `logId` that one. */
export const getServiceLogs = (query: DateRange & { logId?: Id }) => (query.logId ? oneLog(query.logId) : logs(query))

export const getLogTemplates = read('GET /customer/{merchantId}/customerlog_tpl')
export const createServiceLog = write('POST /customer/{merchantId}/log')
export const updateServiceLog = write<{ id: Id }>('PUT /customer/{merchantId}/log/:id')
export const setServiceLogVisibility = write<{ id: Id; isVisible: YesNo }>(
  'PATCH /customer/{merchantId}/log/:id?isVisible=:isVisible',
)
/** The log's id is the second argument. */
export const setLogTop = write('PATCH /customer/{merchantId}/update_top/:id')
export const getCustomerLogSummary = read<DateRange>('GET /customer/{merchantId}/customer_log_summary', {
  sends: withWholeDays,
})
export const getLogReminders = read('GET /customer/{merchantId}/log_remind')
export const markLogRead = write('POST /customer/{merchantId}/read_log')
export const getWaitLogs = read('POST /customer/{merchantId}/wait_logs')
export const getUserLogsStatus = read('POST /customer/{merchantId}/user_logs_status')

export const getAnnotationLogs = read('GET /customer/{merchantId}/annotation_log')
export const createLogAnnotation = write('POST /customer/{merchantId}/log_annotation')
/** The annotation's id is the second argument. */
export const updateLogAnnotation = write('PATCH /customer/{merchantId}/log_annotation/:id')

/** The bills a log can be tied to. */
export const queryServiceLogBills = read<object, { list: ServiceBill[] }>('POST /customer/{merchantId}/service_log')
/** A customer's visits. */
export const getCustomerServiceTimes = read<object, CustomerVisit[]>('GET /cashier/{merchantId}/customer_service_time')
export const getUserServiceTimes = read('GET /cashier/{merchantId}/user_service_times')
