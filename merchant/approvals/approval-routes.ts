import type { decideApprovals, getApproval, getApprovals, getApprovalSettings } from '@/approvals/calls/approvals'
import type { getUserActionCounts } from '@/core/calls/figures'
import { decision } from '@/approvals/records/approval'
import { countedModules } from '@/core/records/kpi'
import type { Routes } from '../api'
import { found, ok, page, Refusal } from '../replies'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import {
  approvalCodes,
  approvalNames,
  approvalsOf,
  canDecide,
  notifyAboutApproval,
  ownersCode,
  type Approval,
  type ApprovalCode,
} from './approvals'
import { carryOutApproval } from './carry-out'

const isPending = ({ status }: Approval) => status === 'AUDIT_PENDING'
const latestFirst = (one: Approval, other: Approval) => other.createTs - one.createTs
const listWaiting = (salon: Salon, me: Staff) =>
  approvalsOf(salon)
    .where(record => isPending(record) && canDecide(salon, me, record))
    .sort(latestFirst)

export const approvalRoutes: Routes = ({ forStaff }, backend) => {
  forStaff<typeof getApprovals>('GET /user/{merchantId}/user_authority_action', ({ salon, me, query }) => {
    const waiting = listWaiting(salon, me)
    const quantityList = approvalCodes.map(code => ({ code, count: waiting.filter(each => each.code === code).length }))
    if (query.optType === 'nextOne') return ok({ list: waiting.slice(0, 1), quantityList })

    const filters = new Map<string | undefined, (record: Approval) => boolean>([
      ['AUDIT_PENDING', record => isPending(record) && canDecide(salon, me, record)],
      ['AUDIT_FINISHED', record => !isPending(record) && canDecide(salon, me, record)],
    ])
    const test = query.optType === 'submit' ? (record: Approval) => record.userId === me.id : filters.get(query.status)
    if (!test) throw new Refusal('INVALID_PARAMS', '不支持的查询条件')
    const codes = query.codes?.split(',').filter(Boolean) ?? []
    const records = approvalsOf(salon)
      .where(record => test(record) && (!codes.length || codes.includes(record.code)))
      .sort(latestFirst)
    const { content: list, count } = page(records, query.isQueryAll === 'Y' ? {} : query)
    return ok({ list, quantityList }, { count })
  })

  forStaff<typeof getApproval>('GET /user/{merchantId}/user_authority_record/:id', ({ salon, me, id }) => {
    const record = found(approvalsOf(salon).get(id))
    if (record.userId !== me.id && !canDecide(salon, me, record)) throw new Refusal('AUTHORITY_FAIL', '您没有权限查看该申请')
    return ok(record)
  })

  forStaff<typeof decideApprovals>('POST /user/{merchantId}/user_authority_action', decision, ({ salon, me, body, announceChange }) => {
    const { recordIds = [], optType } = body
    if (optType !== 'audit' && optType !== 'refuse') throw new Refusal('INVALID_PARAMS', '请选择同意或拒绝')
    const status = optType === 'audit' ? 'AUDIT_FINISHED' : 'AUDIT_REFUSE'
    const records = [...new Set(recordIds.map(Number))].map(id => found(approvalsOf(salon).get(id)))
    if (!records.every(record => canDecide(salon, me, record))) throw new Refusal('AUTHORITY_FAIL', '您没有权限审批该申请')
    if (!records.every(isPending)) throw new Refusal('APPROVAL_DECIDED', '该申请已处理，请刷新后查看')

    for (const record of records) {
      const errorMsg = optType === 'audit' ? carryOutApproval(backend, salon, record) : undefined
      Object.assign(record, { status: errorMsg ? 'AUDIT_ERROR' : status, errorMsg, authUserId: me.id, lastUpdateTs: Date.now() })
      for (const request of salon.messages.where(({ ext }) => ext?.type === 'APPROVAL' && ext.userAuthorityRecordId === record.id))
        request.isRead = 'Y'
      const result = errorMsg ? `操作失败，${errorMsg}` : optType === 'audit' ? '已通过' : '未通过'
      notifyAboutApproval(backend, salon, record.userId, record, `您的【${approvalNames[record.code as ApprovalCode]}】申请${result}`)
    }
    const shops = records.map(({ shopId }) => shopId)
    for (const type of ['APPROVAL', 'BILL', 'ASSET', 'CUSTOMER', 'LOG', 'RESERVATION'] as const) announceChange(type, shops)
    const [failed] = records.filter(({ errorMsg }) => errorMsg)
    if (failed) return { ...ok(), code: 'APPROVAL_FAILED', success: false, message: `操作失败，${failed.errorMsg}` }
    return ok(null, { message: optType === 'audit' ? '已同意' : '已拒绝' })
  })

  forStaff<typeof getApprovalSettings>('GET /auth/{merchantId}/authority_approval', () =>
    ok(
      approvalCodes.map(code =>
        code === ownersCode ? { code, type: 'SHOP', roleCodes: ['SPR'] } : { code, type: 'MERCHANT', roleCodes: [] },
      ),
    ),
  )

  forStaff<typeof getUserActionCounts>('POST /user/{merchantId}/userAction', countedModules, ({ salon, me, body }) => {
    const requested = Array.isArray(body) ? (body as { module: string }[]) : []
    return ok(requested.map(({ module }) => ({ module, count: module === 'APPROVAL' ? listWaiting(salon, me).length : 0 })))
  })
}
