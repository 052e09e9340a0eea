import { can } from '@/core/metadata/permissions'

const tabs = [
  { key: 'auditTodo', label: '待办事项' },
  { key: 'auditLog', label: '日志' },
  { key: 'auditReserve', label: '预约' },
] as const

export type AuditPage = (typeof tabs)[number]['key']

export const visibleAuditTabs = () => tabs.filter(({ key }) => key !== 'auditLog' || can('seeServiceLogs'))
