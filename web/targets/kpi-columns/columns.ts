import type { KpiCode, KpiFigure } from '@/core/records/kpi'
import { kpiTypes } from '@/salon/kpi/kpi-types'

/** The figures of a KPI that a table shows. Stored choices have this format, so it must stay compatible. */
export interface KpiColumns {
  id: number
  code?: KpiCode
  /** The comparison stores the KPI's code in this field instead of in `code`. */
  kpiTypeEn?: KpiCode
  kpiType: string
  selected: boolean
  kpi: { id: number | string; name: string; selected: boolean; type?: string }[]
}

export type KpiWithTarget = (typeof kpiTypes)[number] & { code: KpiCode }
export const targetKpis = kpiTypes.filter((type): type is KpiWithTarget => !!type.code)

export const monthFigures = ['目标值', '已完成', '完成率'] as const
export type MonthFigure = (typeof monthFigures)[number]

/** The displayed names of a day's figures, with the server's field names. */
export const dayFigures = {
  日完成: 'kpiValue',
  日目标: 'kpiTarget',
  累计: 'kpiCumulative',
  日差额: 'kpiDayDifference',
  月差额: 'kpiMonthDifference',
} as const
export type DayFigureName = keyof typeof dayFigures

/** Ids by which stored choices of columns refer to a KPI and its three figures. */
const overviewIds: Record<KpiCode, [kpi: number, ...figures: number[]]> = {
  CASH: [1001, 4, 5, 6],
  CONSUME: [1006, 20, 21, 22],
  CARD: [1002, 7, 8, 9],
  CUSTOMER_COUNT: [1003, 10, 11, 13],
  CUSTOMER_TIMES: [1004, 14, 15, 16],
  CUSTOMER_DEVELOP: [1005, 17, 18, 19],
  CUSTOMER_HOLD: [1008, 26, 27, 28],
  PROPERTY_COUNT: [1007, 23, 24, 25],
}

export const defaultOverviewColumns = (): KpiColumns[] =>
  targetKpis.map(({ code, name: kpiType }) => {
    const [id, ...ids] = overviewIds[code]
    return { id, code, kpiType, selected: true, kpi: monthFigures.map((name, position) => ({ id: ids[position]!, name, selected: true })) }
  })

export const defaultComparisonColumns = (): KpiColumns[] =>
  targetKpis.map(({ code, name: kpiType }, index) => {
    const figures = Object.entries(dayFigures).map(([name, type], position) => ({
      id: `${index + 1}-${position + 1}`,
      type,
      name,
      selected: ['日完成', '累计', '日差额'].includes(name),
    }))
    return { id: index + 1, kpiTypeEn: code, kpiType, selected: true, kpi: figures }
  })

const employeeOrder: KpiCode[] = [
  'CASH',
  'CARD',
  'CUSTOMER_COUNT',
  'CUSTOMER_TIMES',
  'CUSTOMER_DEVELOP',
  'CONSUME',
  'PROPERTY_COUNT',
  'CUSTOMER_HOLD',
]

export const defaultEmployeeColumns = (): KpiColumns[] =>
  targetKpis.map(({ code, name: kpiType }) => {
    const number = employeeOrder.indexOf(code) + 1
    const names: DayFigureName[] = ['日目标', '日完成', '累计', '日差额', '月差额']
    const figures = names.map((name, position) => ({
      id: `${position + 1}_${number}`,
      name,
      selected: name === '日完成' || name === '累计',
    }))
    return { id: 1000 + number, code, kpiType, selected: false, kpi: figures }
  })

export const shownFigureNames = (columns: readonly KpiColumns[], code: KpiCode) =>
  (columns.find(each => (each.code ?? each.kpiTypeEn) === code)?.kpi ?? []).filter(({ selected }) => selected).map(({ name }) => name)

/** Whether a figure is known and not 0. */
export const hasValue = (figure?: string) => !!Number(figure)

/** Hides the target and the percentage of KPIs for which the department has no target. */
export function hideMissingTargets(columns: KpiColumns[], totals: readonly KpiFigure[]): KpiColumns[] {
  return columns.map(columnsOfKpi => {
    const total = totals.find(({ kpiType }) => kpiType === columnsOfKpi.code)
    if (!total) return columnsOfKpi
    const kpi = columnsOfKpi.kpi.map(each => (each.name === '已完成' ? each : { ...each, selected: hasValue(total.kpiTarget) }))
    return { ...columnsOfKpi, kpi }
  })
}

/** Selects the figures with these ids. A KPI without a selected figure isn't shown. */
export const selectFigures = (columns: readonly KpiColumns[], ticked: readonly (number | string)[]): KpiColumns[] =>
  columns.map(each => {
    const kpi = each.kpi.map(figure => ({ ...figure, selected: ticked.includes(figure.id) }))
    return { ...each, kpi, selected: kpi.some(({ selected }) => selected) }
  })
