import {
  approval, approvalList, approvalSetting, type Approval, type ApprovalList, type ApprovalSetting,
} from '../records/approval'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import type { CommaSeparated, Id, Paging, YesNo } from '../wire'

export interface ApprovalQuery extends Partial<Paging> {
  /**
   * "app" for applications that the user decides on, "submit" for those that the user has made, "nextOne" for the next
   * undecided one.
   */
  optType: 'app' | 'submit' | 'nextOne'
  status?: 'AUDIT_PENDING' | 'AUDIT_FINISHED'
  /** Codes of operations. All operations if it is empty. */
  codes?: CommaSeparated
  /** "Y" to get all applications on one page. */
  isQueryAll?: YesNo
}
export const getApprovals = read<ApprovalQuery, ApprovalList>('GET /user/{merchantId}/user_authority_action', { returns: approvalList })
export const getApproval = read<{ id: Id }, Approval>('GET /user/{merchantId}/user_authority_record/:id', { returns: approval })

export const decideApprovals = write<{ recordIds: (Id | string)[]; optType: 'audit' | 'refuse' }, null>(
  'POST /user/{merchantId}/user_authority_action', { changes: 'approval' })

export const getApprovalSettings = read<object, ApprovalSetting[]>('GET /auth/{merchantId}/authority_approval', { returns: list(approvalSetting) })
