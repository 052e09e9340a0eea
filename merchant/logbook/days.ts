import type { EpochMs } from '@/core/wire'
import { midnight } from '../salon/time'

/** The day of a visit as pages name it: a time, a date as text, or its year, month and day. */
export function readDay(value: unknown): EpochMs | undefined {
  const text = String(value ?? '')
  if (!text) return
  const time = /^\d{12,}$/.test(text) ? Number(text) : new Date(text.replace(/[-,]/g, '/')).getTime()
  return midnight(time) || undefined
}
