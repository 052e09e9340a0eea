import type { EpochMs } from '@/core/wire'
import { midnight } from '../salon/time'

/** Returns the start of a requested day. Pages send the day as a time in milliseconds, as a date, or as "2026,3,18". */
export function readDay(value: unknown): EpochMs | undefined {
  const text = String(value ?? '')
  if (!text) return
  const time = /^\d{12,}$/.test(text) ? Number(text) : new Date(text.replace(/[-,]/g, '/')).getTime()
  return midnight(time) || undefined
}
