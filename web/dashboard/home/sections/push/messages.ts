import { isRecord, parseJson } from '@/core/json'
import type { IconName } from '@/kit/icon/icon-names'

const modules: Record<string, [icon: IconName, name: string]> = {
  CUSTOMER: ['user-heart', '顾客'],
  CUSTOMER_LOG_REMIND: ['clipboard-search', '工作审计'],
  RESERVATION: ['calendar-event', '预约'],
  TODO: ['clipboard-text', '待办'],
  PROFIT: ['coin-yuan', '收益'],
  KPI: ['target-arrow', '目标'],
  KPI_DETAIL: ['target-arrow', '目标'],
  RANKING: ['trophy', '排行'],
  INVITOR: ['gift', '邀客'],
  REPORT: ['report', '汇报'],
  APPROVAL: ['user-heart', '审批'],
  VI_MONTH_KPI: ['ticket', '目标审批'],
  STOCK: ['ticket', '库存'],
}

export const formatModuleIcon = (module = '') => modules[module]?.[0] ?? ''
export const formatModuleName = (module = '') => modules[module]?.[1] ?? ''

/** Returns the text of a notification. `content` is the text itself, or a JSON record that contains the text. */
export function formatContent(content: unknown) {
  if (typeof content !== 'string') return ''
  const record = parseJson(content)
  if (record === undefined) return content
  return isRecord(record) && typeof record.content === 'string' ? record.content : ''
}
