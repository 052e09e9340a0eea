import { dayStart, daysAgo, formatTime } from '@/core/format/dates'
import { partNames, type Statement, type StatementEntry } from '../records/statement'
import type { EpochMs, Id } from '@/core/wire'
import { formatAmount, money } from '@/core/format/amounts'
import { kpiTypes, type KpiType } from '@/salon/kpi/kpi-types'
import { isSplit, splitKpis, type SplitKey } from './parts'

export interface StatementFigure {
  key: string
  name: string
  unit: KpiType['unit']
  total?: number
  entries: StatementEntry[]
  hasParts?: boolean
  shops?: { id: Id; total?: number }[]
}

/** Returns the figures in a statement, in the order of the KPI types. */
export function readFigures(statement: Statement, shopIds: readonly Id[]): StatementFigure[] {
  return kpiTypes.flatMap(({ key, name, unit }) => {
    const sent = statement[key as keyof Statement]
    if (!sent) return []
    const [first] = sent.detail ?? []
    const common = { key, name, unit, total: sent.total }
    if (shopIds.length > 1) {
      return { ...common, entries: [], shops: [...shopIds].sort((one, other) => one - other).map(id => ({ id, total: first?.[id] })) }
    }
    if (!isSplit(key)) return { ...common, entries: (sent.detail as StatementEntry[]) ?? [] }
    const entries = (first?.detail as StatementEntry[]) ?? []
    return { ...common, entries, hasParts: !!first && (!!sent.total || entries.length > 0) }
  })
}

/** Returns the parts of a figure in the order of the response. If it contains none, returns all possible parts without values. */
export function readParts(statement: Statement, key: SplitKey): StatementFigure[] {
  const names: Partial<Record<string, string>> = splitKpis[key].parts
  const split = statement[key]?.detail?.[0]
  const shown = Object.keys(split ?? names).filter(part => names[part])
  return partNames
    .filter(part => shown.includes(part))
    .sort((one, other) => shown.indexOf(one) - shown.indexOf(other))
    .map(part => ({ key: part, name: names[part]!, unit: 'money', total: split?.[part]?.total, entries: split?.[part]?.detail ?? [] }))
}

/** Formats hundredths, such as "¥12,340.5" for money or "2.5" for counts; "--" for 0 or a missing value. */
export function formatValue(hundredths: number | undefined, unit: KpiType['unit']) {
  if (!hundredths) return '--'
  return unit === 'money' ? money(hundredths) : formatAmount(hundredths)
}

const timeOf = ({ consumeTime: [year, month = 1, day = 1] = [] }: StatementEntry) => (year ? dayStart(`${year}/${month}/${day}`) : 0)

interface DayEntries {
  /** Name of the day, such as "12-24 今天". */
  label: string
  entries: StatementEntry[]
}

/** Groups entries by day, the latest day first. */
export function groupByDay(entries: readonly StatementEntry[], now: EpochMs): DayEntries[] {
  const days = new Map<EpochMs, StatementEntry[]>()
  for (const entry of entries) {
    const time = timeOf(entry)
    const sameDay = days.get(time)
    if (sameDay) sameDay.push(entry)
    else days.set(time, [entry])
  }
  return [...days]
    .sort(([one], [other]) => other - one)
    .map(([time, entries]) => ({
      label: [formatTime(time, 'MM-DD'), time && ['今天', '昨天', '前天'][daysAgo(time, now)]].filter(Boolean).join(' '),
      entries,
    }))
}
