import { computed, ref, shallowRef, watch } from 'vue'
import { getCustomerActionSummary, getCustomerLogSummary, getBookingSummary } from '@/core/calls/figures'
import { getNow } from '@/core/format/clock'
import { dayEnd, periodOf } from '@/core/format/dates'
import { can } from '@/core/metadata/permissions'
import { contentOf } from '@/core/request/content-of'
import { auditParams } from '@/service-logs'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { onRefresh } from '../refresh'
import { summarizeBookings, summarizeLogs, summarizeTodos, type Summary } from './summaries'

interface Scope {
  startTime: number
  endTime: number
  shopId: Id | ''
  departmentNo: string
}

interface Tab {
  name: string
  key: 'auditTodo' | 'auditLog' | 'auditReserve'
  load: (scope: Scope) => Promise<Summary>
}

const tabs: Tab[] = [
  { name: '待办事项', key: 'auditTodo', load: scope => getCustomerActionSummary(scope).then(contentOf).then(summarizeTodos) },
  { name: '日志', key: 'auditLog', load: scope => getCustomerLogSummary(scope).then(contentOf).then(summarizeLogs) },
  { name: '预约', key: 'auditReserve', load: scope => getBookingSummary(scope).then(contentOf).then(summarizeBookings) },
]

/**
 * Loads this month's figures about to-dos, service logs or bookings. The caller sets `active` to one of these tabs, and `selection` to the
 * chosen shop.
 */
export function useAudit() {
  const offered = computed(() => tabs.filter(({ key }) => key !== 'auditLog' || can('seeServiceLogs')))
  const active = ref<Tab['key']>('auditTodo')
  const selection = shallowRef<ShopBarSelection>()

  const { answer, failure, loadUnlessRunning } = useLatest(
    async (key: Tab['key'], shopId: Id | '', departmentNo: string) => {
      const now = getNow()
      const scope = { startTime: periodOf('month', now).start, endTime: dayEnd(now), shopId, departmentNo }
      return tabs.find(tab => tab.key === key)!.load(scope)
    },
    { of: ['action', 'booking', 'log'], shops: (_, shopId) => shopId },
  )

  const reloadFigures = () => {
    const {
      shop: [shop],
      department: [department],
    } = selection.value ?? { shop: [], department: [] }
    return selection.value && loadUnlessRunning(active.value, shop?.id ?? '', department?.no ?? '')
  }
  watch([selection, active], reloadFigures)
  onRefresh('updateAudit', reloadFigures)

  const pageParams = () => auditParams(selection.value?.shop[0]?.id)

  return { failure, reloadFigures, tabs: offered, active, selection, summary: answer, pageParams }
}
