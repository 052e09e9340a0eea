import type { EpochMs } from '@/core/wire'
import { midnight } from '../salon/time'

/** Reads the day of a visit, which pages send as a time, as a date, or as "year,month,day". */
export function readDay(value: unknown): EpochMs | undefined {
  const text = String(value ?? '')
  if (!text) return
  const time = /^\d{12,}$/.test(text) ? Number(text) : new Date(text.replace(/[-,]/g, '/')).getTime()
  return midnight(time) || undefined
}
