import type { Fen, Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'

/** Identifies a target of an adviser or a shop. `period` is a day such as "2026-12-24" or a month such as "2026-12". */
export interface PhaseTargetKey {
  owner: 'adviser' | 'shop'
  id: Id
  period: string
  name: string
}

const targets = perSalon(() => new Map<string, number | Fen>())
const keyOf = ({ owner, id, period, name }: PhaseTargetKey) => [owner, id, period, name].join()

export const findPhaseTarget = (salon: Salon, key: PhaseTargetKey, unset = 0) => targets(salon).get(keyOf(key)) ?? unset

export const storePhaseTarget = (salon: Salon, key: PhaseTargetKey, value: number | Fen) => void targets(salon).set(keyOf(key), value)

export const removePhaseTarget = (salon: Salon, key: PhaseTargetKey) => void targets(salon).delete(keyOf(key))

export const isWholeNumber = (value: unknown): value is number => Number.isInteger(value) && (value as number) >= 0
