import type { EpochMs } from '@/core/wire'
import type { Salon } from '../salon/salon'
import type { Random } from './random'

/** Adds one kind of demo data to a salon. All dates are calculated from `now`. */
export type DemoStep = (salon: Salon, random: Random, now: EpochMs) => void
