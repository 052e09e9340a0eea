import { computed, ref, shallowRef } from 'vue'
import { periodOf } from '@/core/format/dates'
import { usePageParams } from '@/core/router/pages'
import { metadata } from '@/core/services'
import { useLatest } from '@/kit/cures/use-latest'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import type { AuditScope, AuditTable, StaffRow } from './counts'
import { readHanded } from './tabs'

const isSame = (one: StaffRow, other: StaffRow) => one.userId === other.userId && one.userNo === other.userNo

/** The shop and the days of an audit, what `ask` finds of them, and whose counts are open. */
export function useAudit(ask: (scope: AuditScope) => Promise<AuditTable>) {
  const selection = shallowRef<ShopBarSelection>()
  const scope = shallowRef<AuditScope>()
  const { answer: table, failure, load } = useLatest(ask)
  const reload = () => scope.value && load(scope.value)

  const range = useDateRange(begin, { maxDays: 30 })
  function chooseFirstDays() {
    const { startTime, endTime } = readHanded(usePageParams<'auditLog'>().backParams)
    const now = metadata.getTs()
    range.choose(startTime || periodOf('month', now).start, (startTime && endTime) || now)
  }
  chooseFirstDays()

  function begin() {
    const { shop: [shop], department: [department] } = selection.value ?? { shop: [], department: [] }
    if (!shop) return
    const { startTime: { value: startTime }, endTime: { value: endTime } } = range
    scope.value = { shopId: shop.id, ...(department && { departmentNo: department.no }), startTime, endTime }
    void reload()
  }
  function choose(chosen: ShopBarSelection) {
    selection.value = { ...chosen, shop: chosen.shop.length ? chosen.shop : (selection.value?.shop ?? []) }
    begin()
  }

  const opened = shallowRef<StaffRow>()
  const kind = ref('')
  /** After a change it's her new figures; whoever has none left keeps what she had. */
  const row = computed(() => opened.value && (table.value?.rows.find(each => isSame(each, opened.value!)) ?? opened.value))
  function open(wanted: StaffRow, count: string) {
    opened.value = wanted
    kind.value = count
  }

  return { selection, scope, range, table, failure, reload, choose, row, kind, open }
}
