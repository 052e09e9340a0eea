/*
 * Loads a month's targets and results for a shop and its customers, and saves changed shop
 * targets. One request brings both: the customers become the rows of the list, while the whole
 * reply is kept apart with the key of its scope. A new shop, period, choice of phases or order
 * loads the list anew. The totals are added up from the first row of each loaded page, so they
 * cover only what has been loaded.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { getShopTargetReport, saveShopTarget } from '../calls/phase-reports'
import type { Month } from '@/core/format/month'
import { isHeadOffice, isShopOwner } from '@/core/metadata/roles'
import type { CustomerMonthTarget, MonthTargetTotals, ShopTargetReport } from '../records/phase-report'
import type { Fen, Id, Reply } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { useSave } from '@/kit/requests/use-save'
import { phaseFilter } from '../shared/phases'
import type { ShopMonth } from './use-shop-month'

export interface ShopTargetKind {
  key: 'clkKpi' | 'serviceKpi' | 'cashKpi'
  name: string
  unit: 'count' | 'money'
  optType: 'savaClk' | 'savaService' | 'savaCash'
  invalidText: string
}

/**
 * Carries its own month and shop, so that `saveTarget` doesn't depend on what the page shows by
 * then.
 */
export interface EditedTarget extends ShopTargetKind {
  value?: number | Fen
  month: Month
  shopId: Id
}

export const shopTargets: readonly ShopTargetKind[] = [
  { key: 'clkKpi', name: '常来客', unit: 'count', optType: 'savaClk', invalidText: '常来客的目标必须是大于0的整数!' },
  { key: 'serviceKpi', name: '消耗', unit: 'money', optType: 'savaService', invalidText: '消耗目标必须是大于0且最多2位小数的数字' },
  { key: 'cashKpi', name: '现金', unit: 'money', optType: 'savaCash', invalidText: '现金目标必须是大于0且最多2位小数的数字' },
]

export const orders = [
  { key: 'CASH_KPI_DESC', text: '现金业绩从多到少' },
  { key: 'CASH_KPI_ASC', text: '现金业绩从少到多' },
  { key: 'SERVICE_KPI_DESC', text: '消耗业绩从多到少' },
  { key: 'SERVICE_KPI_ASC', text: '消耗业绩从少到多' },
  { key: 'SERVICE_TIME_KPI_DESC', text: '次数业绩从多到少' },
  { key: 'SERVICE_TIME_KPI_ASC', text: '次数业绩从少到多' },
]

/** A customer's row. The first row of each loaded page also contains the page's totals. */
type Row = CustomerMonthTarget & { pageTotals?: MonthTargetTotals | null }

const totalNames = [
  'cashTargetSum',
  'serviceTargetSum',
  'customerTimesTargetSum',
  'cashActualSum',
  'serviceActualSum',
  'customerTimesActualSum',
] as const

/** Loads a shop's targets and results of a month, and page by page those of its customers. */
export function useShopTargets({ scope, monthsAhead, user }: Pick<ShopMonth, 'scope' | 'monthsAhead' | 'user'>) {
  const chosenPhases = shallowRef<string[]>([])
  const phases = computed(() => phaseFilter(chosenPhases.value))
  const order = ref('')

  // As text, equal scopes compare as equal, though `scope` gives a new object each time it is
  // recomputed.
  const scopeKey = computed(() => JSON.stringify(scope.value))
  const received = shallowRef<ShopTargetReport & { key: string }>()
  // Undefined from a change of scope until the matching reply arrives, so that figures of another
  // shop or month don't appear under the new one.
  const figures = computed(() => (received.value?.key === scopeKey.value ? received.value : undefined))

  const list = useRows(
    async (page): Promise<Reply<Row[]>> => {
      // Read before the request, as the scope can change while it runs. A reply that comes too
      // late then fails the comparison below and leaves `received` as it is.
      const key = scopeKey.value
      const reply = await getShopTargetReport({ ...scope.value!, ...page, tag: phases.value.codes ?? '', sort: order.value })
      const { item, itemCount } = reply.content ?? {}
      if (reply.code === 'SUCCESS' && key === scopeKey.value) received.value = { ...reply.content, key }
      // Only the row with index 0 gets the totals, so a page without rows brings none.
      return { ...reply, content: (item ?? []).map((row, index): Row => (index ? row : { ...row, pageTotals: itemCount })) }
    },
    { waits: true, of: ['plan', 'bill', 'customer'], shops: () => scope.value?.shopId },
  )
  watch(
    () => [scopeKey.value, phases.value.codes, order.value],
    () => scope.value && list.load(),
    { immediate: true },
  )

  /** Totals of the customers on the loaded pages. A total that is missing on one of the pages is `undefined`. */
  const totals = computed((): MonthTargetTotals => {
    if (list.total.value === undefined) return {}
    // Tests for the property, not its value: a first row whose totals are missing must still count
    // as a page and make the sum NaN.
    const pages = list.rows.value.filter(row => 'pageTotals' in row)
    return Object.fromEntries(
      totalNames.map(name => {
        // NaN survives every addition: pages with 300 and 200 give 500, but 300 and a missing
        // total give NaN, which becomes `undefined` instead of a sum that is too low.
        const sum = pages.reduce((before, { pageTotals }) => before + (pageTotals?.[name] ?? NaN), 0)
        return [name, Number.isNaN(sum) ? undefined : sum]
      }),
    )
  })

  /**
   * Head office can change targets from the current month on, shop owners from the next month on. The server only refuses past months
   * (`merchant/phase-plans/shop-routes.ts`).
   */
  const canEdit = computed(() => {
    const role = user.value?.managerRole
    // In the current month `monthsAhead` is 0, which is enough for head office but not for a shop
    // owner. Other roles can't edit.
    return isHeadOffice(role) ? monthsAhead.value >= 0 : isShopOwner(role) && monthsAhead.value > 0
  })
  const { save: saveTarget } = useSave(({ optType, month, shopId }: EditedTarget, kpiValue: number | Fen) =>
    saveShopTarget({ optType, kpiValue, ...month, shopId }),
  )

  return { ...list, chosenPhases, phases, order, figures, totals, canEdit, saveTarget }
}
