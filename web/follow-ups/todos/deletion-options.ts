import type { CustomerAction } from '@/core/records/action'

const seriesTexts = { RECREATE: '删除今日及将来重复事项', CYCLES: '删除今日及将来循环事项', STEPVISIT: '删除今日及将来阶梯事项' }

/**
 * Returns the choices for deleting a to-do: only this one or, depending on how it was added, also its series from today on or its whole
 * batch.
 */
export function deletionOptions({ batchSerial, batchCreateSerial, serialType }: CustomerAction) {
  const one = { scope: 'one' as const, text: '仅删除本次事项', question: '确认删除本次事项' }
  if (batchSerial) {
    const text = seriesTexts[serialType ?? 'STEPVISIT']
    return [one, { scope: 'series' as const, text, question: text }]
  }
  if (!batchCreateSerial) return [one]
  return [one, { scope: 'batch' as const, text: '删除所有同批次新增的事项', question: '确认删除所有同批次新增的事项' }]
}
