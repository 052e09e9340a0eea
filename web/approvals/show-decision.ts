import { message } from '@/core/services'
import { describeApplication } from './kinds/kind'
import { findKind } from './kinds/kinds'
import type { Approval } from './records/approval'

/**
 * Shows the server's message after a decision. For a single application (`record`), also describes the application, such as "已拒绝：许知夏 退款
 * ¥4,930", because the screen already shows the next one.
 */
export function showDecision(text = '操作成功', record?: Approval) {
  const kind = record && findKind(record.code)
  message.showToast({ title: kind ? `${text}：${describeApplication(record, kind)}` : text, icon: 'success', duration: 2500 })
}
