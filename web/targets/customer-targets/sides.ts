import type { TargetResult } from '@/core/records/kpi'

/** Cash targets are reached by payments, consumption targets by services. */
export type TargetKind = 'cash' | 'consume'
export const kindNames: Record<TargetKind, string> = { cash: '现金', consume: '消耗' }

/** The target, result, items and remark of one kind. */
export function sideOf(target: TargetResult, kind: TargetKind) {
  const { kpi, perf, ext, remark, consumeKpi, consumePerf, consumeExt, consumeRemark } = target
  return kind === 'cash'
    ? { target: kpi, result: perf, items: ext ?? [], remark }
    : { target: consumeKpi, result: consumePerf, items: consumeExt ?? [], remark: consumeRemark }
}
