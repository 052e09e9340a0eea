import type { Fen, Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'

/** Names a target of an adviser or a shop. `period` is a day ("2026-12-24") or a month ("2026-12"). */
export interface TargetKey {
  owner: 'adviser' | 'shop'
  id: Id
  period: string
  name: string
}

const targets = perSalon(() => new Map<string, number | Fen>())
const keyOf = ({ owner, id, period, name }: TargetKey) => [owner, id, period, name].join()

export const findTarget = (salon: Salon, key: TargetKey) => targets(salon).get(keyOf(key)) ?? 0

export const storeTarget = (salon: Salon, key: TargetKey, value: number | Fen) => void targets(salon).set(keyOf(key), value)
