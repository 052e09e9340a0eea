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
  /** `type` identifies the figure: a key of `monthFigures` or `dayFigures`. */
  kpi: { id: number | string; name: string; selected: boolean; type?: string }[]
}

export type KpiWithTarget = (typeof kpiTypes)[number] & { code: KpiCode }
export const targetKpis = kpiTypes.filter((type): type is KpiWithTarget => !!type.code)

export const monthFigures = { target: '目标值', result: '已完成', percent: '完成率' } as const
export type MonthFigure = keyof typeof monthFigures

export const dayFigures = {
  kpiValue: '日完成',
  kpiTarget: '日目标',
  kpiCumulative: '累计',
  kpiDayDifference: '日差额',
  kpiMonthDifference: '月差额',
} as const
export type DayFigureField = keyof typeof dayFigures
export const isDifference = (field: DayFigureField) => field === 'kpiDayDifference' || field === 'kpiMonthDifference'

/**
 * Ids by which stored choices of columns refer to a KPI and its figures, in the order of `monthFigures`. This order must not change, because
 * stored choices would then select other figures.
 */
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
    const kpi = Object.entries(monthFigures).map(([type, name], position) => ({ id: ids[position]!, type, name, selected: true }))
    return { id, code, kpiType, selected: true, kpi }
  })

export const defaultComparisonColumns = (): KpiColumns[] =>
  targetKpis.map(({ code, name: kpiType }, index) => {
    const figures = Object.entries(dayFigures).map(([type, name], position) => ({
      id: `${index + 1}-${position + 1}`,
      type,
      name,
      selected: ['kpiValue', 'kpiCumulative', 'kpiDayDifference'].includes(type),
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
    const fields: DayFigureField[] = ['kpiTarget', 'kpiValue', 'kpiCumulative', 'kpiDayDifference', 'kpiMonthDifference']
    const figures = fields.map((type, position) => ({
      id: `${position + 1}_${number}`,
      type,
      name: dayFigures[type],
      selected: type === 'kpiValue' || type === 'kpiCumulative',
    }))
    return { id: 1000 + number, code, kpiType, selected: false, kpi: figures }
  })

export const shownFigures = <Figure extends MonthFigure | DayFigureField>(columns: readonly KpiColumns[], code: KpiCode) =>
  (columns.find(each => (each.code ?? each.kpiTypeEn) === code)?.kpi ?? [])
    .filter(({ selected }) => selected)
    .map(({ type }) => type as Figure)

export const hasValue = (figure?: string) => !!Number(figure)

/**
 * Returns a copy of the columns in which target and percentage are selected only for KPIs with a target. KPIs that `totals` doesn't contain
 * stay unchanged.
 */
export function selectExistingTargets(columns: KpiColumns[], totals: readonly KpiFigure[]): KpiColumns[] {
  return columns.map(columnsOfKpi => {
    const total = totals.find(({ kpiType }) => kpiType === columnsOfKpi.code)
    if (!total) return columnsOfKpi
    const kpi = columnsOfKpi.kpi.map(each => (each.type === 'result' ? each : { ...each, selected: hasValue(total.kpiTarget) }))
    return { ...columnsOfKpi, kpi }
  })
}

export const selectedIds = (columns: readonly KpiColumns[]) =>
  columns.flatMap(({ kpi }) => kpi.filter(({ selected }) => selected).map(({ id }) => id))

export const selectFigures = (columns: readonly KpiColumns[], ticked: readonly (number | string)[]): KpiColumns[] =>
  columns.map(each => {
    const kpi = each.kpi.map(figure => ({ ...figure, selected: ticked.includes(figure.id) }))
    return { ...each, kpi, selected: kpi.some(({ selected }) => selected) }
  })
