import type { CrmMessage } from '@/core/records/push'
import { hasSixPhases } from '@/salon/customer-classes/trees'
import { formatModuleName } from '../home/sections/push/messages'

/** Filter for notifications. "ALL" in a field stands for any value. */
export interface MessageFilter {
  module: string
  isRead: string
}

export const initialFilter: MessageFilter = { module: 'ALL', isRead: 'N' }

export const readStates = { ALL: '全部', N: '待查看', Y: '已查看' }

/** Kinds of notifications that the user can choose, in this order. Notifications of other kinds are only listed without a filter. */
const offeredModules = 'CUSTOMER CUSTOMER_LOG_REMIND RESERVATION TODO KPI INVITOR REPORT PROFIT APPROVAL VI_MONTH_KPI STOCK'.split(' ')

export const moduleNames = (): Record<string, string> => ({
  ALL: '全部',
  ...Object.fromEntries(
    offeredModules.filter(module => module !== 'VI_MONTH_KPI' || hasSixPhases()).map(module => [module, formatModuleName(module)]),
  ),
})

const kindOf = (module?: string) => (module === 'KPI_DETAIL' ? 'KPI' : module)

export const matchesFilter = (news: Pick<CrmMessage, 'module' | 'isRead'>, { module, isRead }: MessageFilter) =>
  (module === 'ALL' || kindOf(news.module) === module) && (isRead === 'ALL' || (news.isRead ?? 'N') === isRead)
