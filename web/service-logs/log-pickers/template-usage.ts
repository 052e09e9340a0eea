import { isRecord, parseJson } from '@/core/json'
import { text } from '@/core/request/shape'
import { db } from '@/core/services'
import type { Id } from '@/core/wire'
import type { TemplateUsage } from './template-shortcuts'

const lastKey = (userId?: Id) => `LASTADDLOG_${userId}`
const countsKey = (userId?: Id) => `LASTADDLOGSMAP_${userId}`

export function readTemplateUsage(userId?: Id): TemplateUsage {
  const counts = parseJson(db.getItem(countsKey(userId)))
  return { last: db.getItem(lastKey(userId), text), counts: isRecord(counts) ? (counts as Record<string, number>) : {} }
}

/**
 * Records that the user has written a log with this template, so that the last and the most used templates can be suggested. Call this once
 * for each new log.
 */
export function countTemplateUse(userId: Id, code: string) {
  const counts = readTemplateUsage(userId).counts ?? {}
  db.setItem(lastKey(userId), code)
  db.setItem(countsKey(userId), JSON.stringify({ ...counts, [code]: (counts[code] ?? 0) + 1 }))
}
