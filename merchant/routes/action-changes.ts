import { randomUUID } from 'node:crypto'
import type {
  createAction, createActionBatch, createActionEventMapping, deleteAction, updateAction,
} from '@/core/calls/actions'
import type { deleteCustomerRemark } from '@/core/calls/customers'
import type { ActionBatchRequest, ActionCreation } from '@/core/records/action'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { findCustomers } from '../customer-search'
import { found, ok, Refusal } from '../replies'
import type { Customer, CustomerAction } from '../salon/records'
import type { Salon } from '../salon/salon'
import { daysOf } from '../salon/series'
import { midnight } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'
import { readAction, toMappingReply } from './actions'

type Kind = { code: string; isDefault: string }

/** Those that the system makes are its own: nobody adds or deletes them by hand. */
const isOfSystem = ({ code, isDefault }: Kind) => isDefault === 'Y' && code !== 'CALL' && code !== 'SMS'
const kindOf = ({ metadata }: Salon, type: string) => (metadata.models.actionType as Kind[]).find(({ code }) => code === type)

/**
 * Adds a to-do, or what its rule makes of it, for each customer. One that stands there already, open and word for word, is
 * the same one: its answer was lost, and the request has come again.
 */
function addActions({ salon, me }: StaffCall, customers: Customer[], given: Partial<ActionCreation>, batchCreateSerial?: string) {
  const { type = '', remark = [] } = given
  const kind = kindOf(salon, type)
  if (!kind || isOfSystem(kind)) throw new Refusal('INVALID_PARAMS', '请选择要新增的事项！')
  if (String(remark).length > 100) throw new Refusal('INVALID_PARAMS', '请输入1-100个字符的备注内容！')
  const { days, serialType } = daysOf(given)
  const known = salon.actions.groupBy(({ customerId }) => customerId)

  return customers.flatMap(({ id: customerId, shopId }) => {
    const batchSerial = serialType && randomUUID()
    return days.map((actionTime, index) => {
      const isSame = (each: CustomerAction) =>
        each.type === type && each.actionTime === actionTime && each.actionStatus === 'UNFINISHED'
        && each.createUser.id === me.id && String(each.remark) === String(remark)
      return known.get(customerId)?.find(isSame) ?? salon.actions.add({
        type, actionTime, remark, customerId,
        shopId: shopId ?? 0,
        actionStatus: 'UNFINISHED',
        isNewAction: 'Y',
        createTs: Date.now(),
        createUser: { id: me.id, name: me.name },
        ...(batchCreateSerial && { batchCreateSerial }),
        ...(batchSerial && { batchSerial, serialType, serialTimes: index + 1 }),
      })
    })
  })
}

/** Those of her customers that a batch is for: all that a search finds, all but some, or those that it names. */
function readTargets(call: StaffCall<ActionBatchRequest>) {
  const { type: _type, actionTime: _time, remark: _remark, shopId, isAll, ...search } = call.body
  const isSearch = isAll === 'Y' || search.excludeCustomerIds
  const named = [...new Set(search.customerIds)]
  const customers = isSearch ? findCustomers(call, { shopIds: shopId, ...search }) : named.map(call.customer)
  if (!customers.length) throw new Refusal('INVALID_PARAMS', '请选择要新增待办事项的顾客！')
  return customers
}

/** One that is kept; what a customer did on a day can't be changed. */
const readKept = (call: StaffCall<unknown>, id: Id) => found(call.salon.actions.get(readAction(call, id).id))

/** Adding, finishing and deleting what there is to do about customers. */
export const actionChangeRoutes: Routes = ({ forStaff }, { sockets }) => {
  /** Tells the shop's screens, and those of head office, which belongs to no shop. */
  function tellScreens({ salon, me }: StaffCall<unknown>, shopId?: Id) {
    const event = { status: 'SUCCESS', shopId, ext: { optType: 'ACTION', createUser: { id: me.id } } }
    for (const to of new Set([shopId, undefined])) sockets.pushEvent({ merchantId: salon.id, shopId: to }, event)
  }

  forStaff<typeof createAction>('POST /customer/{merchantId}/action', call => {
    const customer = call.customer(call.body.customerId)
    const added = addActions(call, [customer], call.body)
    tellScreens(call, customer.shopId)
    return ok(added, { message: '新增成功' })
  })

  forStaff<typeof createActionBatch>('POST /customer/{merchantId}/customer_action_batch', call => {
    const customers = readTargets(call)
    const { type, actionTime, remark } = call.body
    addActions(call, customers, { type, actionTime, remark }, randomUUID())
    for (const shopId of new Set(customers.map(customer => customer.shopId))) tellScreens(call, shopId)
    return ok(null, { message: `已为${customers.length}位顾客新增事项` })
  })

  forStaff<typeof updateAction>('PATCH /customer/{merchantId}/action/:id', call => {
    const { salon, me, body, id } = call
    const action = readKept(call, id)
    const { remark, feedback = '', actionStatus, isNewAction, batchCreateSerial } = body
    if (actionStatus === 'FINISHED' && action.actionStatus === 'FINISHED' && action.feedback !== feedback) {
      throw new Refusal('ACTION_FINISHED', `该事项已由${action.finishUser}完成`)
    }
    if (remark && String(remark) !== String(action.remark)) {
      refuseUnless(me, 'GK107')
      const isOfBatch = (each: CustomerAction) => !!batchCreateSerial && each.batchCreateSerial === batchCreateSerial
      const hers = new Set(call.customers().map(customer => customer.id))
      const changed = salon.actions.where(each => each === action || (isOfBatch(each) && hers.has(each.customerId)))
      for (const each of changed) each.remark = remark.map(String)
    }
    if (isNewAction === 'N') action.isNewAction = 'N'
    if (actionStatus === 'FINISHED' && action.actionStatus !== 'FINISHED') {
      Object.assign(action, { actionStatus, feedback, finishTs: Date.now(), finishUser: me.name, isNewAction: 'N' })
    }
    if (remark || actionStatus) tellScreens(call, action.shopId)
    return ok(null, { message: '修改成功' })
  })

  forStaff<typeof deleteAction>('DELETE /customer/{merchantId}/action/:id', call => {
    const { salon, me, query, id } = call
    const action = readKept(call, id)
    const today = midnight(Date.now())
    const kind = kindOf(salon, action.type)
    if (kind && isOfSystem(kind)) throw new Refusal('AUTHORITY_FAIL', '系统事项不能删除')
    if (action.actionTime < today) refuseUnless(me, 'GK107')
    const hers = new Set(call.customers().map(customer => customer.id))
    const isMeant = ({ batchSerial, batchCreateSerial, actionTime, customerId }: CustomerAction) =>
      hers.has(customerId)
      && ((!!query.batchSerial && batchSerial === query.batchSerial && actionTime >= today)
        || (!!query.batchCreateSerial && batchCreateSerial === query.batchCreateSerial))
    for (const each of salon.actions.where(each => each === action || isMeant(each))) salon.actions.delete(each.id)
    tellScreens(call, action.shopId)
    return ok(null, { message: '删除成功' })
  })

  forStaff<typeof createActionEventMapping>('POST /customer/{merchantId}/action_event_mapping', call => {
    const { salon, body } = call
    const { id: customerActionId, customerId, shopId } = readKept(call, Number(body.customerActionId))
    const { type, ext, relatedId } = body
    if (type !== 'COUPON' && type !== 'RESERVATION') throw new Refusal('INVALID_PARAMS', '参数校验失败')
    const [known] = salon.mappings.where(each => !!relatedId && each.customerActionId === customerActionId && each.relatedId === relatedId)
    tellScreens(call, shopId)
    return ok(toMappingReply(salon, known ?? salon.mappings.add({ type, customerActionId, customerId, shopId, relatedId, ext })))
  })

  forStaff<typeof deleteCustomerRemark>('DELETE /customer/{merchantId}/customer_remark/:id', ({ salon, id }) => {
    const remarks = salon.metadata.models.customerRemark as { id: Id }[]
    const place = remarks.findIndex(remark => remark.id === id)
    if (place < 0) throw new Refusal('NOT_FOUND', '该备注已经被删除')
    remarks.splice(place, 1)
    salon.metadata.touch('customerRemark')
    return ok(null, { message: '删除成功' })
  })
}
