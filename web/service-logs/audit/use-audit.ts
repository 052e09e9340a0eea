import { computed, ref, shallowRef } from 'vue'
import type { Subject } from '@/core/changes'
import { periodOf } from '@/core/format/dates'
import { usePageParams } from '@/core/router/pages'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import type { AuditPeriod } from '../pages'
import type { AuditScope, AuditTable, StaffRow } from './counts'

const isSame = (one: StaffRow, other: StaffRow) => one.userId === other.userId && one.userNo === other.userNo

/** The shop and period of an audit, its table, and the count that is open. */
export function useAudit<Table extends AuditTable>(loadTable: (scope: AuditScope) => Promise<Table>, of?: Subject) {
  const selection = shallowRef<ShopBarSelection>()
  const scope = shallowRef<AuditScope>()
  const { answer: table, failure, load } = useLatest(loadTable, { of })
  async function reload() {
    if (!scope.value) return
    await load(scope.value)
    // The old table is still shown.
    if (table.value && failure.value) message.error(failure.value)
  }

  const { search, backParams } = usePageParams<'auditLog'>()
  const given: AuditPeriod = search ?? backParams?.ps ?? {}
  const now = metadata.getTs()
  const period = [given.startTime ?? periodOf('month', now).start, (given.startTime && given.endTime) ?? now] as const
  const range = useDateRange(() => begin(scope.value?.shopId, scope.value?.departmentNo), { maxDays: 30, defaultRange: period })
  range.choose(...period)

  function begin(shopId?: Id, departmentNo?: string) {
    if (!shopId) return
    scope.value = { shopId, ...(departmentNo && { departmentNo }), startTime: range.startTime.value, endTime: range.endTime.value }
    void reload()
  }
  begin(given.shopId, given.departmentNo)

  function choose(chosen: ShopBarSelection) {
    const { shop: [shop], department: [department] } = chosen
    const isStart = !selection.value
    selection.value = { ...chosen, shop: shop ? chosen.shop : (selection.value?.shop ?? []) }
    if (isStart && !department && shop?.id === scope.value?.shopId) return
    begin(shop?.id ?? scope.value?.shopId, department?.no)
  }

  const opened = shallowRef<StaffRow>()
  const kind = ref('')
  /** The opened row with its current figures, or the last ones if the table doesn't contain it any more. */
  const row = computed(() => opened.value && (table.value?.rows.find(each => isSame(each, opened.value!)) ?? opened.value))
  function open(wanted: StaffRow, count: string) {
    opened.value = wanted
    kind.value = count
  }

  return { initShopId: given.shopId, selection, scope, range, table, failure, reload, choose, row, kind, open }
}
