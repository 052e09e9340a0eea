import type { CrmMessage } from '@/core/records/push'
import { hasSixPhases } from '@/salon/customer-classes/trees'

/** Filter for notifications. "ALL" sets no limit. */
export interface MessageFilter {
  module: string
  isRead: string
}

export const readStates = { ALL: '全部', N: '待查看', Y: '已查看' }

/** Returns the names of the kinds of notifications. The keys are the server's codes. */
export const moduleNames = (): Record<string, string> => ({
  ALL: '全部',
  CUSTOMER: '顾客',
  CUSTOMER_LOG_REMIND: '工作审计',
  RESERVATION: '预约',
  TODO: '待办',
  KPI: '目标',
  INVITOR: '邀客',
  REPORT: '汇报',
  PROFIT: '收益',
  APPROVAL: '审批',
  ...(hasSixPhases() && { VI_MONTH_KPI: '目标审批' }),
  STOCK: '库存',
})

/** Returns the kind of a notification. Those about an employee's targets count as "KPI". */
const kindOf = (module?: string) => (module === 'KPI_DETAIL' ? 'KPI' : module)

/** Whether a notification is of the kind and in the state that the user has chosen. */
export const matchesFilter = (news: Pick<CrmMessage, 'module' | 'isRead'>, { module, isRead }: MessageFilter) =>
  (module === 'ALL' || kindOf(news.module) === module) && (isRead === 'ALL' || (news.isRead ?? 'N') === isRead)
