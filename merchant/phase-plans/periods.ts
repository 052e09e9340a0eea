import type { EpochMs } from '@/core/wire'
import { midnight, twoDigits } from '../salon/time'

/** Inclusive start and exclusive end. */
export interface Period {
  from: EpochMs
  until: EpochMs
}

export const dayOf = (time: EpochMs): Period => ({ from: midnight(time), until: midnight(time, 1) })

/** The month of a time, or the one that is `months` later. */
export function monthOf(time: EpochMs, months = 0): Period {
  const date = new Date(time)
  const startOf = (place: number) => new Date(date.getFullYear(), date.getMonth() + place).getTime()
  return { from: startOf(months), until: startOf(months + 1) }
}

/** "2026-12" */
export const monthText = (time: EpochMs) => `${new Date(time).getFullYear()}-${twoDigits(new Date(time).getMonth() + 1)}`
/** "2026-12-24" */
export const dayText = (time: EpochMs) => `${monthText(time)}-${twoDigits(new Date(time).getDate())}`
