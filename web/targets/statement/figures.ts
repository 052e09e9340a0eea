import { dayStart, daysAgo, formatTime } from '@/core/format/dates'
import type { EntryDay } from '../records/entry-days'
import { partNames, readEntries, type EntryFigure, type Statement, type StatementEntry } from '../records/statement'
import type { EpochMs, Id } from '@/core/wire'
import { parseJson } from '@/core/json'
import { formatAmount, money } from '@/core/format/amounts'
import { kpiTypes, type KpiType } from '@/salon/kpi/kpi-types'
import { isSplit, splitKpis, type SplitKey } from './parts'

export interface StatementFigure {
  key: string
  name: string
  unit: KpiType['unit']
  total?: number
  days: EntryDay[]
  hasParts?: boolean
  shops?: { id: Id; total?: number }[]
}

/**
 * Returns the figures in a statement, in the order of the KPI types. With several shops, `days` is empty, and `shops` contains the value of
 * each shop.
 */
export function readFigures(statement: Statement, shopIds: readonly Id[]): StatementFigure[] {
  return kpiTypes.flatMap(({ key, name, unit }) => {
    const sent = statement[key as keyof Statement]
    if (!sent) return []
    const [first] = sent.detail ?? []
    const common = { key, name, unit, total: sent.total }
    if (shopIds.length > 1) {
      return { ...common, days: [], shops: [...shopIds].sort((one, other) => one - other).map(id => ({ id, total: first?.[id] })) }
    }
    if (!isSplit(key)) return { ...common, days: (sent as EntryFigure).days ?? [] }
    const days = statement[key]?.detail?.[0]?.days ?? []
    return { ...common, days, hasParts: !!first && (!!sent.total || days.length > 0) }
  })
}

/**
 * Returns the parts of a figure in the order of the response. If the response contains no details of the figure, returns all possible parts
 * without values.
 */
export function readParts(statement: Statement, key: SplitKey): StatementFigure[] {
  const names: Partial<Record<string, string>> = splitKpis[key].parts
  const split = statement[key]?.detail?.[0]
  const shown = Object.keys(split ?? names).filter(part => names[part])
  return partNames
    .filter(part => shown.includes(part))
    .sort((one, other) => shown.indexOf(one) - shown.indexOf(other))
    .map(part => ({ key: part, name: names[part]!, unit: 'money', total: split?.[part]?.total, days: split?.[part]?.days ?? [] }))
}

/** Formats hundredths, such as "¥12,340.5" for money or "2.5" for counts; "--" for 0 or a missing value. */
export function formatValue(hundredths: number | undefined, unit: KpiType['unit']) {
  if (!hundredths) return '--'
  return unit === 'money' ? money(hundredths) : formatAmount(hundredths)
}

export interface EntryRow {
  /** Name of the day, such as "12-24 今天". Only set for the first entry of each day. */
  label?: string
  /** Returns the entry. The entries of a day are read when the first one of them is shown. */
  read: () => StatementEntry
}

/** Returns a row for each entry, the latest day first and entries without a date last. Only the first row of each day has a label. */
export function toEntryRows(days: readonly EntryDay[], now: EpochMs): EntryRow[] {
  return days
    .map(({ date, ...day }) => ({ ...day, time: date ? dayStart(date) : 0 }))
    .sort((one, other) => other.time - one.time)
    .flatMap(({ time, count, json }) => {
      const label = [formatTime(time, 'MM-DD'), time && ['今天', '昨天', '前天'][daysAgo(time, now)]].filter(Boolean).join(' ')
      let entries: StatementEntry[] | undefined
      const readDay = () => (entries ??= readEntries(parseJson(new TextDecoder().decode(json))))
      return Array.from({ length: count }, (_, index) => ({ label: index ? undefined : label, read: () => readDay()[index]! }))
    })
}
