/*
 * Holds push messages to try out, keyed by label; one payload is a JSON string and the others are
 * objects, so both forms occur.
 */
import type { ServerPush } from '../../phone'

export const samplePushes: Record<string, ServerPush> = {
  'To-do': {
    title: '待办提醒',
    content: '您今天有新的待办事项',
    payload: JSON.stringify({ module: 'ACTION', ext: { type: 'TODO_ACTION' } }),
  },
  Earnings: {
    title: '收益到账',
    content: '您有一笔新的收益',
    payload: { module: 'PROFIT', ext: { type: 'USER_PROFIT' } },
  },
  Targets: {
    title: '目标提醒',
    content: '请设置本月目标',
    payload: { module: 'KPI', ext: { type: 'KPI_REMIND' } },
  },
}
