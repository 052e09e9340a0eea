/*
 * Describes the targets for a single customer and formats their values, choosing by `unit` between
 * amounts of money and counts.
 */
import { withUnit } from '@/core/format/values'
import type { LineTargets } from '../records/phase-plan'
import type { Fen } from '@/core/wire'
import { formatAmount, money } from '@/core/format/amounts'

interface CustomerTargetKind {
  key: keyof LineTargets
  unit: 'money' | 'count'
  shortName: string
  name: string
  resultName: string
}

export const customerTargets: readonly CustomerTargetKind[] = [
  { key: 'cashKpi', unit: 'money', shortName: '现金', name: '销售目标', resultName: '销售业绩' },
  { key: 'serviceKpi', unit: 'money', shortName: '消耗', name: '消耗目标', resultName: '消耗业绩' },
  { key: 'customerTimesKpi', unit: 'count', shortName: '次数', name: '次数目标', resultName: '次数业绩' },
]

/**
 * A missing `value` goes to the formatter as it is, unlike in `formatTarget`, which shows "--" for
 * a missing target and for 0.
 */
export const formatKpi = ({ unit }: CustomerTargetKind, value?: number | Fen) => (unit === 'money' ? money(value) : withUnit(value))

/** Formats the target after a result, such as the "800" in "¥500/800", or "--" if there is none. */
export const formatTarget = ({ unit }: CustomerTargetKind, target?: number | Fen) =>
  !target ? '--' : unit === 'money' ? formatAmount(target) : withUnit(target)
