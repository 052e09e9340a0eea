import { isRecord, parseJson } from '@/core/json'
import type { IconName } from '@/kit/icon/glyphs'

const modules: Record<string, [icon: IconName, name: string]> = {
  CUSTOMER: ['guke2', '顾客'],
  CUSTOMER_LOG_REMIND: ['home_activity_d', '工作审计'],
  RESERVATION: ['yuyue', '预约'],
  TODO: ['daiban', '待办'],
  PROFIT: ['shouyi', '收益'],
  KPI: ['mubiao', '目标'],
  KPI_DETAIL: ['mubiao', '目标'],
  RANKING: ['paihang', '排行'],
  INVITOR: ['gift', '邀客'],
  REPORT: ['home_todo_d', '汇报'],
  APPROVAL: ['guke2', '审批'],
  VI_MONTH_KPI: ['quanyi', '目标审批'],
  STOCK: ['quanyi', '库存'],
}

export const formatModuleIcon = (module = '') => modules[module]?.[0] ?? ''
export const formatModuleName = (module = '') => modules[module]?.[1] ?? ''

/** Returns the text of a notification: the `content` of its JSON, or the text itself if it isn't JSON. */
export function formatContent(content: unknown) {
  if (typeof content !== 'string') return ''
  const record = parseJson(content)
  if (record === undefined) return content
  return isRecord(record) && typeof record.content === 'string' ? record.content : ''
}
