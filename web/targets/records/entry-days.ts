import { isRecord } from '@/core/json'
import { isSplit } from '../statement/parts'

/**
 * The entries behind a figure on one day. They are only parsed when they are shown, because a month can have many thousands of them.
 */
export interface EntryDay {
  /** The day, such as "2026/12/24". Empty if the entries have no date. */
  date: string
  count: number
  /** The entries as encoded JSON text. Bytes are passed to the page much faster than texts or records. */
  json: Uint8Array
}

function groupByDay(entries: unknown[]): EntryDay[] {
  const days = new Map<string, object[]>()
  for (const entry of entries) {
    if (!isRecord(entry)) continue
    const [year, month = 1, day = 1] = Array.isArray(entry.consumeTime) ? entry.consumeTime : []
    const date = year ? `${year}/${month}/${day}` : ''
    const sameDay = days.get(date)
    if (sameDay) sameDay.push(entry)
    else days.set(date, [entry])
  }
  return [...days].map(([date, entries]) => ({ date, count: entries.length, json: new TextEncoder().encode(JSON.stringify(entries)) }))
}

/** Whether the first element of `detail` isn't an entry, but contains the figure of each shop by shop id. */
const isOfShops = (first: unknown) => isRecord(first) && Object.keys(first).some(key => Number(key) > 0)

function packFigure(figure: unknown): EntryDay[] {
  if (!isRecord(figure) || !Array.isArray(figure.detail) || isOfShops(figure.detail[0])) return []
  const days = groupByDay(figure.detail)
  figure.days = days
  delete figure.detail
  return days
}

/** Replaces the entries of each figure in the passed statement with encoded days, and returns all these days. */
export const packEntries = (statement: object) =>
  Object.entries(statement).flatMap(([key, figure]) => {
    if (!isSplit(key)) return packFigure(figure)
    const [split] = isRecord(figure) && Array.isArray(figure.detail) ? figure.detail : []
    return isRecord(split) ? [split, ...Object.values(split)].flatMap(packFigure) : []
  })
