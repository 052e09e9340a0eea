import type { TargetResult } from '@/core/records/kpi'

/** Cash targets are about what customers pay, consumption targets about the services that they use. */
export type TargetKind = 'cash' | 'consume'
export const kindNames: Record<TargetKind, string> = { cash: '现金', consume: '消耗' }

export function valuesOfKind(target: TargetResult, kind: TargetKind) {
  const { kpi, perf, ext, remark, consumeKpi, consumePerf, consumeExt, consumeRemark } = target
  return kind === 'cash'
    ? { target: kpi, result: perf, items: ext ?? [], remark }
    : { target: consumeKpi, result: consumePerf, items: consumeExt ?? [], remark: consumeRemark }
}

export const hasTargets = (kind: TargetKind) => (target: TargetResult) => valuesOfKind(target, kind).items.length > 0
