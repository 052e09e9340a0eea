import type { Fen, Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'

/** Identifies a target of an adviser or a shop. `period` is a day such as "2026-12-24" or a month such as "2026-12". */
export interface PhaseTargetKey {
  owner: 'adviser' | 'shop'
  id: Id
  period: string
  name: string
}

/** Stored targets of advisers and shops, by `keyOf`. */
const targets = perSalon(() => new Map<string, number | Fen>())
const keyOf = ({ owner, id, period, name }: PhaseTargetKey) => [owner, id, period, name].join()

/** Returns the stored target of an adviser or a shop, or `unset` if none is stored. */
export const findPhaseTarget = (salon: Salon, key: PhaseTargetKey, unset = 0) => targets(salon).get(keyOf(key)) ?? unset

/** Stores a target of an adviser or a shop, replacing an earlier one. */
export const storePhaseTarget = (salon: Salon, key: PhaseTargetKey, value: number | Fen) => void targets(salon).set(keyOf(key), value)

/** Removes a target, so that `findPhaseTarget` returns its default again. */
export const removePhaseTarget = (salon: Salon, key: PhaseTargetKey) => void targets(salon).delete(keyOf(key))

/** Whether a value is a whole number of 0 or more, as targets and amounts have to be. */
export const isWholeNumber = (value: unknown): value is number => Number.isInteger(value) && (value as number) >= 0
