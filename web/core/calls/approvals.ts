import {
  approval, approvalList, approvalSetting, type Approval, type ApprovalList, type ApprovalSetting,
} from '../records/approval'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import type { Id, Paging, YesNo } from '../wire'

export interface ApprovalQuery extends Partial<Paging> {
  /** "app": those the user decides on. "submit": the user's own. "nextOne": the next one that waits for the user. */
  optType: 'app' | 'submit' | 'nextOne'
  status?: 'AUDIT_PENDING' | 'AUDIT_FINISHED'
  /** Joined with commas; all kinds if it is empty. */
  codes?: string
  /** "Y" returns all of them at once. */
  isQueryAll?: YesNo
}
export const getApprovals = read<ApprovalQuery, ApprovalList>('GET /user/{merchantId}/user_authority_action', { returns: approvalList })
export const getApproval = read<{ id: Id }, Approval>('GET /user/{merchantId}/user_authority_record/:id', { returns: approval })

export const decideApprovals = write<{ recordIds: (Id | string)[]; optType: 'audit' | 'refuse' }, null>(
  'POST /user/{merchantId}/user_authority_action', { changes: 'approval' })

export const getApprovalSettings = read<object, ApprovalSetting[]>('GET /auth/{merchantId}/authority_approval', { returns: list(approvalSetting) })
