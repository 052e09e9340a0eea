import { computed, ref, shallowRef } from 'vue'
import type { Subject } from '@/core/changes'
import { dayEnd, periodOf } from '@/core/format/dates'
import { today } from '@/core/new-day'
import { usePageParams } from '@/core/router/pages'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import type { AuditPeriod } from '../pages'
import { maxDays } from '../staff-period'
import type { AuditScope, AuditTable, StaffRow } from './counts'

const isSame = (one: StaffRow, other: StaffRow) => one.userId === other.userId && one.userNo === other.userNo

/** State of an audit page: the chosen shop and period, the table, and the count whose records are open. */
export function useAudit<Table extends AuditTable>(loadTable: (scope: AuditScope) => Promise<Table>, of?: Subject) {
  const selection = shallowRef<ShopBarSelection>()
  const scope = shallowRef<AuditScope>()
  const { answer: table, failure, load } = useLatest(loadTable, { of, shops: ({ shopId }) => shopId })
  async function reloadTable() {
    if (!scope.value) return
    await load(scope.value)
    // Shows the error as a message, because the page still displays the old table.
    if (table.value && failure.value) message.error(failure.value)
  }

  const { search, backParams } = usePageParams<'auditLog'>()
  const given: AuditPeriod = search ?? backParams?.ps ?? {}
  const { startTime: start, endTime: end = today.value } = given
  /** Whether the page shows the current month until today. If so, the period moves on after midnight. */
  const isCurrentMonth = !start || (start === periodOf('month', today.value).start && dayEnd(end) === dayEnd(today.value))
  const range = useDateRange(() => startAudit(scope.value?.shopId, scope.value?.departmentNo), {
    maxDays,
    defaultRange: now => (isCurrentMonth ? [periodOf('month', now).start, now] : [start, end]),
  })

  function startAudit(shopId?: Id, departmentNo?: string) {
    if (!shopId) return
    scope.value = { shopId, ...(departmentNo && { departmentNo }), startTime: range.startTime.value, endTime: range.endTime.value }
    void reloadTable()
  }
  startAudit(given.shopId, given.departmentNo)

  /**
   * Loads the table of the chosen shop and department. If only the department is chosen, keeps the current shop; if this is the selector's
   * initial choice and the page already shows its table, loads nothing.
   */
  function chooseShop(chosen: ShopBarSelection) {
    const {
      shop: [shop],
      department: [department],
    } = chosen
    const isStart = !selection.value
    selection.value = { ...chosen, shop: shop ? chosen.shop : (selection.value?.shop ?? []) }
    if (isStart && !department && shop?.id === scope.value?.shopId) return
    startAudit(shop?.id ?? scope.value?.shopId, department?.no)
  }

  const opened = shallowRef<StaffRow>()
  const kind = ref('')
  /** The employee whose records are open. */
  const row = computed(() => opened.value && (table.value?.rows.find(each => isSame(each, opened.value!)) ?? opened.value))
  function selectRecords(employee: StaffRow, countKey: string) {
    opened.value = employee
    kind.value = countKey
  }

  return { initShopId: given.shopId, selection, scope, range, table, failure, reloadTable, chooseShop, row, kind, selectRecords }
}
