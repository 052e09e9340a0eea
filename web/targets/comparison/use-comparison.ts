import { computed, ref, watch } from 'vue'
import { getEmployeeDays, type TargetScope } from '@/core/calls/kpi'
import { monthPeriod, type Month } from '@/core/format/month'
import { dayjs } from '@/core/format/salon-time'
import { findUser } from '@/core/metadata/find-user'
import type { EmployeeDay, KpiCode } from '@/core/records/kpi'
import { contentOf } from '@/core/request/content-of'
import { useLatestOf } from '@/kit/requests/use-latest-of'
import { currentDayIn } from '../current-day'
import { getEmployeeNote } from '../employee-note'
import { defaultComparisonColumns, shownFigures, type DayFigureField } from '../kpi-columns/columns'
import { useColumnChoice } from '../kpi-columns/use-column-choice'
import { dayFigureOf } from './compare-days'

interface Shown extends Pick<TargetScope, 'shopId' | 'departmentNo'> {
  month: Month
  code: KpiCode
}

const pageSize = 10

const employeeKey = ({ userId, positionNo }: EmployeeDay) => `${userId}_${positionNo}`

/** Loads the daily figures of a department's employees for one KPI, and which figures the user has chosen to see. */
export function useComparison(shown: () => Shown) {
  const query = computed(() => {
    const { shopId, departmentNo, month, code } = shown()
    return { shopId, departmentNo, ...month, kpiType: code }
  })
  const { answer, failure, loading, refresh } = useLatestOf(
    () => query.value,
    asked => getEmployeeDays(asked).then(contentOf),
    { of: ['target', 'bill'], shops: ({ shopId }) => shopId },
  )
  const page = ref(1)
  watch(
    () => JSON.stringify(query.value),
    () => (page.value = 1),
  )

  const { chosen, choose } = useColumnChoice('QYR_BUSINESS_KPIcolumnsData', defaultComparisonColumns)
  const choice = computed(() => chosen.value ?? defaultComparisonColumns())
  const figures = computed(() => shownFigures<DayFigureField>(choice.value, shown().code))

  const employees = computed(() => {
    const found = new Map((answer.value ?? []).map(day => [employeeKey(day), day]))
    return [...found].map(([key, { userId, positionNo }]) => {
      const name = findUser(userId)?.name
      const { shopId, departmentNo } = shown()
      return { key, name: [name, getEmployeeNote({ userId, positionNo, shopId, departmentNo })].filter(Boolean).join(' ') }
    })
  })

  const today = computed(() => currentDayIn(shown().month))
  const rows = computed(() => {
    if (!answer.value?.length) return []
    const length = dayjs(monthPeriod(shown().month).end).date()
    const byDay = new Map<number, Map<string, EmployeeDay>>()
    for (const day of answer.value) byDay.set(day.time, (byDay.get(day.time) ?? new Map<string, EmployeeDay>()).set(employeeKey(day), day))
    return Array.from({ length }, (_, index) => ({ time: index + 1, length, days: index < today.value ? byDay.get(index + 1) : undefined }))
  })
  type Row = (typeof rows.value)[number]

  return {
    rows,
    today,
    figures,
    choice,
    choose,
    failure,
    loading,
    refresh,
    page,
    pageSize,
    total: computed(() => employees.value.length),
    employees: computed(() => employees.value.slice((page.value - 1) * pageSize, page.value * pageSize)),
    figuresOf({ days, length }: Row, employee: string) {
      const day = days?.get(employee)
      if (!day?.userKpiVoList.length) return []
      return figures.value.map(field => ({ field, figure: dayFigureOf(day, shown().code, field, length) }))
    },
  }
}
