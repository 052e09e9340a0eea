import { dayStart, daysAgo, formatTime } from '@/core/format/dates'
import { partNames, readEntries, type Statement, type StatementEntry } from '../records/statement'
import type { EpochMs, Id } from '@/core/wire'
import { formatAmount, money } from '@/core/format/amounts'
import { kpiTypes, type KpiType } from '@/salon/kpi/kpi-types'
import { isSplit, splitKpis, type SplitKey } from './parts'

export interface StatementFigure {
  key: string
  name: string
  unit: KpiType['unit']
  total?: number
  /** The entries as the server has sent them. `groupByDay` reads them. */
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

interface DayEntries {
  /** Name of the day, such as "12-24 今天". */
  label: string
  entries: StatementEntry[]
}

/** Reads entries and groups them by day, the latest day first. */
export function groupByDay(entries: readonly StatementEntry[], now: EpochMs): DayEntries[] {
  const days = new Map<string, StatementEntry[]>()
  for (const entry of readEntries(entries)) {
    const [year, month = 1, date = 1] = entry.consumeTime ?? []
    const day = year ? `${year}/${month}/${date}` : ''
    const sameDay = days.get(day)
    if (sameDay) sameDay.push(entry)
    else days.set(day, [entry])
  }
  return [...days]
    .map(([day, entries]) => [day ? dayStart(day) : 0, entries] as const)
    .sort(([one], [other]) => other - one)
    .map(([time, entries]) => ({
      label: [formatTime(time, 'MM-DD'), time && ['今天', '昨天', '前天'][daysAgo(time, now)]].filter(Boolean).join(' '),
      entries,
    }))
}
