import type { CustomerAction } from '@/core/records/action'

const seriesTexts = { RECREATE: '删除今日及将来重复事项', CYCLES: '删除今日及将来循环事项', STEPVISIT: '删除今日及将来阶梯事项' }

/** "series" only deletes to-dos from today on. */
export function deletionOptions({ batchSerial, batchCreateSerial, serialType }: CustomerAction) {
  const one = { scope: 'one' as const, text: '仅删除本次事项', question: '确认删除本次事项' }
  if (batchSerial) {
    const text = seriesTexts[serialType ?? 'STEPVISIT']
    return [one, { scope: 'series' as const, text, question: text }]
  }
  if (!batchCreateSerial) return [one]
  return [one, { scope: 'batch' as const, text: '删除所有同批次新增的事项', question: '确认删除所有同批次新增的事项' }]
}
