import { computed, shallowRef, watch } from 'vue'
import { getEmployeeMonths, type TargetScope } from '@/core/calls/kpi'
import type { EmployeeMonth, KpiCode, KpiFigure } from '@/core/records/kpi'
import { usePagesOf } from '@/kit/requests/use-pages-of'
import {
  selectExistingTargets,
  hasValue,
  monthFigures,
  defaultOverviewColumns,
  shownFigures,
  targetKpis,
  type MonthFigure,
} from '../kpi-columns/columns'
import { useColumnChoice } from '../kpi-columns/use-column-choice'
import { useOfferedKpis } from '../kpi-columns/use-offered-kpis'
import { targetSubjects } from '../subjects'

export const figureOf = ({ shopKpiVOList }: EmployeeMonth, code: KpiCode) => shopKpiVOList.find(({ kpiType }) => kpiType === code)

/** Loads the monthly targets and results of a department's employees, and the columns that the user has chosen for them. */
export function useOverview(scope: () => TargetScope | undefined) {
  const { answer, ...pages } = usePagesOf(scope, getEmployeeMonths, 20, targetSubjects)
  const offeredKpis = useOfferedKpis(scope)
  const offered = computed(() => offeredKpis.value ?? [])
  /** Whether the shops and KPIs have loaded. Without them, the table would be shown as empty or without columns. */
  const isReady = computed(() => !!scope() && !!offeredKpis.value)
  const rows = computed(() => (isReady.value && answer.value?.content) || [])
  const totals = computed(() => rows.value[0]?.shopKpiTotalVOList ?? [])
  const totalOf = (code: KpiCode): KpiFigure | undefined => totals.value.find(({ kpiType }) => kpiType === code)

  const { chosen, choose } = useColumnChoice('QYR_BUSINESS_shopColumnsData', defaultOverviewColumns)
  /**
   * The columns for users who haven't chosen any: without targets for KPIs that have none. They don't change while another month is
   * loading.
   */
  const fitting = shallowRef(defaultOverviewColumns())
  watch(totals, now => {
    if (now.length) fitting.value = selectExistingTargets(defaultOverviewColumns(), now)
  })
  const choice = computed(() => chosen.value ?? fitting.value)

  const kpis = computed(() =>
    targetKpis
      .filter(({ code }) => offered.value.includes(code))
      .map(({ code, name }) => ({ code, name, figures: shownFigures<MonthFigure>(choice.value, code) }))
      .filter(({ figures }) => figures.length),
  )
  const lines = computed(() =>
    (Object.keys(monthFigures) as MonthFigure[]).filter(line => kpis.value.some(({ figures }) => figures.includes(line))),
  )

  return {
    ...pages,
    loading: computed(() => pages.loading.value || !isReady.value),
    rows,
    totalOf,
    offered,
    choice,
    choose,
    kpis,
    lines,
    hasNoTargets: computed(() => rows.value.length > 0 && !totals.value.some(({ kpiTarget }) => hasValue(kpiTarget))),
  }
}
