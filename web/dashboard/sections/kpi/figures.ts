import type { KpiTotals } from '@/core/records/kpi'

interface Figure {
  key: string
  name: string
  /** Its fields for the month and for today, where they aren't named after the key. */
  fields?: [month: string, today: string]
}

/** The figures below the two at the head, by the keys under which the settings switch them on. */
const figures: Figure[] = [
  { key: 'Card', name: '划卡' },
  { key: 'CustomerCount', name: '客数' },
  { key: 'CustomerTimes', name: '客次' },
  { key: 'CustomerDevelop', name: '拓客' },
  { key: 'CustomerHold', name: '留客' },
  { key: 'PropertyCount', name: '项目数' },
  { key: 'CommissionFee', name: '提成' },
  { key: 'ManualFee', name: '手工费' },
  { key: 'Goods', name: '卖品业绩' },
  { key: 'totalConsumeKpi', name: '总耗业绩', fields: ['totalConsumeKpi', 'todayTotalConsumeKpi'] },
  { key: 'workHours', name: '项目工时', fields: ['totalWorkHoursCount', 'todayWorkHoursCount'] },
]

export interface KpiTile {
  key: string
  name: string
  monthNum: number
  todayNum: number
}

function toTile({ key, name, fields = [`total${key}`, `today${key}`] }: Figure, totals: KpiTotals): KpiTile {
  const [monthNum = 0, todayNum = 0] = fields.map(field => totals[field])
  return { key, name, monthNum, todayNum }
}

/** The figures somebody wants to see: cash and consumption at the head, the others after them. */
export function buildTiles(totals: KpiTotals, switches: Record<string, boolean> = {}) {
  const on = new Set(Object.keys(switches).filter(key => switches[key]).map(key => key.toLowerCase()))
  const head = [
    (!on.has('consume') || on.has('cash')) && toTile({ key: 'cash', name: '现金', fields: ['totalCash', 'todayCash'] }, totals),
    on.has('consume') && toTile({ key: 'consume', name: '消耗', fields: ['totalConsume', 'todayConsume'] }, totals),
  ]
  return {
    head: head.filter(tile => !!tile),
    more: figures.filter(({ key }) => on.has(key.toLowerCase())).map(figure => toTile(figure, totals)),
  }
}

/** Grouped by hand: for the browser's own way, a phone would need fifty milliseconds to get ready. */
const group = (whole: number) => String(whole).replace(/\B(?=(\d{3})+$)/g, ',')

/** Some figures count people, services or hours; all others are money. */
export const isMoney = ({ key }: KpiTile) => !/^(Customer|PropertyCount|workHours)/.test(key)

/** Hundredths as a whole number, halves upward: 350 reads 4 and -350 reads -3. */
export const showFigure = (hundredths: number) => group(Math.round((Number(hundredths) || 0) / 100) + 0)

/** What the day has added: "+0" when nothing. */
export const showChange = (hundredths: number) => (hundredths >= 0 ? '+' : '') + showFigure(hundredths)
