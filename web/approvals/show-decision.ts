import { message } from '@/core/services'
import { describeApplication } from './kinds/kind'
import { findKind } from './kinds/kinds'
import type { Approval } from './records/approval'

/**
 * For a single application (`record`), the message also describes it, such as "已拒绝：许知夏 退款 ¥4,930", because the screen already shows the
 * next one.
 */
export function showDecision(text = '操作成功', record?: Approval) {
  const kind = record && findKind(record.code)
  message.showToast({ title: kind ? `${text}：${describeApplication(record, kind)}` : text, icon: 'success', duration: 2500 })
}
