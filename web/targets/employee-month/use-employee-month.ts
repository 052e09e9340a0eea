import { computed, watch } from 'vue'
import { getEmployeeDays } from '@/core/calls/kpi'
import { dayEnd, dayStart } from '@/core/format/dates'
import { monthPeriod, type Month } from '@/core/format/month'
import { dayjs } from '@/core/format/salon-time'
import { targetFields, type EmployeeDay, type KpiCode } from '@/core/records/kpi'
import { contentOf } from '@/core/request/content-of'
import type { ParamsOf } from '@/core/router/pages'
import { useLatest } from '@/kit/requests/use-latest'
import { currentDayIn } from '../current-day'
import { defaultEmployeeColumns, shownFigures, targetKpis, type DayFigureField } from '../kpi-columns/columns'
import { useColumnChoice } from '../kpi-columns/use-column-choice'
import { useOfferedKpis } from '../kpi-columns/use-offered-kpis'
import type { ShownEmployee } from '../shown-employee'

interface MonthDay extends EmployeeDay {
  when: 'past' | 'today' | 'future'
}

/** Returns a KPI's monthly target, and its result from the first to the day `reached` of the month, as whole numbers. */
export function summarizeMonth(days: readonly EmployeeDay[], reached: number, code: KpiCode) {
  if (!days.length) return
  const last = days.filter(({ time }) => time <= reached).at(-1)
  const sum = last?.userKpiVoList.find(({ kpiType }) => kpiType === code)?.kpiCumulative
  return { target: Math.round(Number(days[0]?.[targetFields[code]]) || 0), result: Math.trunc(Number(sum) || 0) }
}

/** Loads an employee's daily figures of a month, and which KPIs and figures the user has chosen to see. */
export function useEmployeeMonth(props: { employee: ShownEmployee; month: Month }) {
  const { answer, failure, loading, load } = useLatest(
    (query: Parameters<typeof getEmployeeDays>[0]) => getEmployeeDays(query).then(contentOf),
    { of: ['target', 'bill'], shops: ({ shopId }) => shopId },
  )
  const reload = () => {
    const { userId, positionNo, shopId, departmentNo } = props.employee
    return load({ userId, positionNo, shopId, departmentNo, ...props.month })
  }
  watch(() => [props.employee, props.month], reload, { immediate: true })

  const days = computed((): MonthDay[] => {
    const reached = currentDayIn(props.month)
    return [...(answer.value ?? [])]
      .sort((one, other) => one.time - other.time)
      .map(day => ({ ...day, when: day.time > reached ? 'future' : day.time === reached ? 'today' : 'past' }))
  })

  const offeredKpis = useOfferedKpis(() => props.employee)
  const offered = computed(() => offeredKpis.value ?? [])
  const { chosen, choose } = useColumnChoice('QYR_BUSINESS_staffColumnsData', defaultEmployeeColumns)
  const choice = computed(() => chosen.value ?? defaultEmployeeColumns())
  const kpis = computed(() =>
    targetKpis
      .filter(({ code }) => offered.value.includes(code))
      .map(({ code, name }) => ({
        code,
        name,
        figures: shownFigures<DayFigureField>(choice.value, code),
        month: summarizeMonth(days.value, currentDayIn(props.month), code),
      }))
      .filter(({ figures }) => figures.length),
  )

  function statementParams({ time }: EmployeeDay): ParamsOf<'dayStatement'> {
    const { userId, positionNo, shopId, departmentNo } = props.employee
    const day = dayjs(monthPeriod(props.month).start).date(time)
    return { type: '1', userId, position: positionNo, shopId: [shopId], departmentNo, startTime: dayStart(day), endTime: dayEnd(day) }
  }

  return {
    days,
    kpis,
    offered,
    choice,
    choose,
    failure,
    loading: computed(() => loading.value || !offeredKpis.value),
    reload,
    statementParams,
  }
}

export const figureOfDay = ({ userKpiVoList }: EmployeeDay, code: KpiCode, field: DayFigureField) =>
  userKpiVoList.find(({ kpiType }) => kpiType === code)?.[field] ?? ''
