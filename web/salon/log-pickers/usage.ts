import { isRecord, parseJson } from '@/core/json'
import { db } from '@/core/services'
import type { Id } from '@/core/wire'
import type { Usage } from './shortcuts'

const lastKey = (userId?: Id) => `LASTADDLOG_${userId}`
const countsKey = (userId?: Id) => `LASTADDLOGSMAP_${userId}`

/** Which templates somebody has written logs by, on this phone. */
export function readUsage(userId?: Id): Usage {
  const counts = parseJson(db.getItem(countsKey(userId)))
  return { last: db.getItem<string>(lastKey(userId)), counts: isRecord(counts) ? (counts as Record<string, number>) : {} }
}

/** She has written one more by this template. */
export function countUse(userId: Id, code: string) {
  const counts = readUsage(userId).counts ?? {}
  db.setItem(lastKey(userId), code)
  db.setItem(countsKey(userId), JSON.stringify({ ...counts, [code]: (counts[code] ?? 0) + 1 }))
}
