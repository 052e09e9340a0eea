import type { Approval as ApprovalRecord } from '@/approvals/records/approval'
import type { Id } from '@/core/wire'
import type { Backend } from '../backend'
import { notifyStaff } from '../notifications/notify-staff'
import type { Staff } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'
import { findShopOwner, isShopOwner } from '../salon/staff'
import { firstId, Table } from '../salon/table'
import { seesShop } from '../sign-in/roles'

/** An employee's application for an operation that needs an approval. */
export interface Approval extends ApprovalRecord {
  userId: Id
  shopId?: Id
  createTs: number
  /** Device on which the employee wants to sign in. */
  uuid?: string
}

export const approvalsOf = perSalon(({ id }) => new Table<Approval>(firstId(id)))

export const approvalCodes = ['SY117', 'LS101', 'GK1111', 'LS103', 'YX101', 'QT101'] as const
export type ApprovalCode = (typeof approvalCodes)[number]

export const approvalNames: Record<ApprovalCode, string> = {
  SY117: '抹欠款',
  LS101: '撤单',
  GK1111: '换项目',
  LS103: '支付流水退款',
  YX101: '商城订单退款',
  QT101: '指定设备登录',
}

/** Code for refunds of payments, on which only shop owners decide. On all other operations, head office can decide as well. */
export const ownersCode: ApprovalCode = 'LS103'

/** Returns the employees who can decide on applications of a kind, including the owners of other shops. */
export const listApprovers = ({ staff }: Salon, code: string) =>
  staff.where(each => each.status === 'NORMAL' && (isShopOwner(each) || (code !== ownersCode && !each.shopId)))

/** Whether the user has the right to decide on an application. Doesn't check whether the application was already decided. */
export const canDecide = (salon: Salon, me: Staff, { code, shopId }: Approval) =>
  seesShop(me, shopId) && listApprovers(salon, code).includes(me)

type Application = Pick<Approval, 'code' | 'content' | 'params' | 'remark' | 'uuid'>

/** Stores an employee's application. Also notifies the owner of the employee's shop. */
export function applyFor(backend: Backend, salon: Salon, applicant: Staff, application: Application) {
  const record = approvalsOf(salon).add({
    ...application,
    userId: applicant.id,
    shopId: applicant.shopId,
    status: 'AUDIT_PENDING',
    isAuto: 'N',
    createTs: Date.now(),
  })
  const name = approvalNames[record.code as ApprovalCode]
  const owner = findShopOwner(salon.staff, applicant.shopId!)
  if (owner) notifyAboutApproval(backend, salon, owner.id, record, `${applicant.name}的【${name}】申请待审批`)
  backend.sockets.announceChange({ merchantId: salon.id, shopId: record.shopId, userId: applicant.id, type: 'APPROVAL' })
  return record
}

export function notifyAboutApproval(backend: Backend, salon: Salon, userId: Id, { id, shopId }: Approval, text: string) {
  const ext = { type: 'APPROVAL', userAuthorityRecordId: id, shopId }
  notifyStaff(backend, salon, userId, { title: '审批', text, module: 'APPROVAL', ext })
}
