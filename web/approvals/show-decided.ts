import { message } from '@/core/services'
import { describeBriefly } from './kinds/kind'
import { findKind } from './kinds/kinds'
import type { Approval } from './records/approval'

/**
 * Shows the server's message after a decision, such as "已拒绝：许知夏 退款 ¥4,930". It names the application, because another one is already
 * in its place. `record` is missing if several were decided.
 */
export function showDecided(text = '操作成功', record?: Approval) {
  const kind = record && findKind(record.code)
  message.showToast({ title: kind ? `${text}：${describeBriefly(record, kind)}` : text, icon: 'success', duration: 2500 })
}
