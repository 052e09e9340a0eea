import type { Approval } from './records/approval'

export type Decision = 'audit' | 'refuse'

interface State {
  text: string
  tone?: 'ok' | 'warn' | 'bad'
}

const approved: State = { text: '审批通过', tone: 'ok' }
const failed: State = { text: '操作失败', tone: 'bad' }
const states: Record<string, State> = {
  AUDIT_PENDING: { text: '未审批', tone: 'warn' },
  AUDIT_FINISHED: approved,
  AUTH_STATUS_SUCCESS: approved,
  AUDIT_REFUSE: { text: '审批拒绝', tone: 'bad' },
  AUDIT_INVALID: { text: '已失效' },
  AUDIT_ERROR: failed,
  ERROR: failed,
}

export const stateOf = ({ status }: Pick<Approval, 'status'>): State => states[status] ?? { text: '--' }
export const isPending = ({ status }: Pick<Approval, 'status'>) => status === 'AUDIT_PENDING'
