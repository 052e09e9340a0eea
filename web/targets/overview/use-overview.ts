import { computed, shallowRef, watch } from 'vue'
import { getEmployeeMonths, type TargetScope } from '@/core/calls/kpi'
import type { EmployeeMonth, KpiCode, KpiFigure } from '@/core/records/kpi'
import { usePagesOf } from '@/kit/requests/use-pages-of'
import { fitToTargets, hasValue, monthFigures, overviewColumns, shownFigures, targetKpis } from '../columns/columns'
import { useColumnChoice } from '../columns/use-column-choice'
import { useOfferedKpis } from '../columns/use-offered-kpis'
import { targetSubjects } from '../subjects'

export const figureOf = ({ shopKpiVOList }: EmployeeMonth, code: KpiCode) => shopKpiVOList.find(({ kpiType }) => kpiType === code)

/** The targets and results of a department's employees in a month. */
export function useOverview(scope: () => TargetScope | undefined) {
  const { answer, ...pages } = usePagesOf(scope, getEmployeeMonths, 20, targetSubjects)
  const rows = computed(() => answer.value?.content ?? [])
  const totals = computed(() => rows.value[0]?.shopKpiTotalVOList ?? [])
  const totalOf = (code: KpiCode): KpiFigure | undefined => totals.value.find(({ kpiType }) => kpiType === code)

  const offered = useOfferedKpis(scope)
  const { chosen, choose } = useColumnChoice('QYR_BUSINESS_shopColumnsData')
  /** The columns before the user's first choice. They stay while another month loads. */
  const fitting = shallowRef(overviewColumns())
  watch(totals, now => now.length && (fitting.value = fitToTargets(overviewColumns(), now)))
  const choice = computed(() => chosen.value ?? fitting.value)

  const kpis = computed(() => targetKpis
    .filter(({ code }) => offered.value.includes(code))
    .map(({ code, name }) => ({ code, name, figures: shownFigures(choice.value, code) }))
    .filter(({ figures }) => figures.length))
  /** The lines of a cell: every figure that is shown for at least one KPI. */
  const lines = computed(() => monthFigures.filter(name => kpis.value.some(({ figures }) => figures.includes(name))))

  return {
    ...pages, rows, totalOf, offered, choice, choose, kpis, lines,
    /** Whether the month has employees but no target. */
    hasNoTargets: computed(() => rows.value.length > 0 && !totals.value.some(({ kpiTarget }) => hasValue(kpiTarget))),
  }
}
