import { parseJson } from '@/core/json'
import type { Time } from '@/core/format/dates'
import { can } from '@/core/metadata/permissions'
import { router } from '@/core/services'
import type { Id } from '@/core/wire'

const every = [
  { key: 'auditTodo', label: '待办事项' },
  { key: 'auditLog', label: '日志' },
  { key: 'auditReserve', label: '预约' },
] as const

export type AuditPage = (typeof every)[number]['key']

/** The audits that she may open. */
export const auditTabs = () =>
  every.filter(({ key }) => router.hasPage(key) && (key !== 'auditLog' || can('seeServiceLogs')))

/** What one audit hands to the next, and the home page to the first. */
interface Handed {
  shopId?: Id | ''
  startTime?: Time
  endTime?: Time
}
export const readHanded = (backParams: unknown): Handed => parseJson<{ ps?: Handed } | null>(backParams)?.ps ?? {}
export const writeHanded = ({ shopId, startTime, endTime }: Handed) =>
  ({ shopId: shopId || -1, backParams: JSON.stringify({ ps: { shopId, startTime, endTime } }) })
