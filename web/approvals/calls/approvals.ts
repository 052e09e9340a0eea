/*
 * Declares the calls that list, load and decide approvals, and the one that reads their settings.
 * The reading calls name the shape of their answer in `returns`, while the deciding call names
 * "approval" as what it changes. Listing and deciding share one path and differ only in the HTTP
 * method.
 */
import {
  approval,
  approvalList,
  approvalSetting,
  type Approval,
  type ApprovalList,
  type ApprovalSetting,
  type Decision,
} from '../records/approval'
import { read, write } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { CommaSeparated, Id, Paging, YesNo } from '@/core/wire'

export interface ApprovalQuery extends Partial<Paging> {
  /**
   * "app": applications on which the user can decide. "nextOne": only the next undecided one. "submit": applications that the
   * user has made.
   */
  optType: 'app' | 'submit' | 'nextOne'
  status?: 'AUDIT_PENDING' | 'AUDIT_FINISHED'
  codes?: CommaSeparated
  isQueryAll?: YesNo
}
export const getApprovals = read<ApprovalQuery, ApprovalList>('GET /user/{merchantId}/user_authority_action', { returns: approvalList })
export const getApproval = read<{ id: Id }, Approval>('GET /user/{merchantId}/user_authority_record/:id', { returns: approval })

/**
 * Applies one `optType` to all the given record ids; the detail page sends a list with a single
 * id.
 */
export const decideApprovals = write<Decision, null>('POST /user/{merchantId}/user_authority_action', { changes: 'approval' })

export const getApprovalSettings = read<object, ApprovalSetting[]>('GET /auth/{merchantId}/authority_approval', {
  returns: list(approvalSetting),
})
