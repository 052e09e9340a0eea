import { randomUUID } from 'node:crypto'
import type { createAction, createActionBatch, createActionEventMapping, deleteAction, updateAction } from '@/core/calls/actions'
import type { deleteCustomerRemark } from '@/core/calls/customers'
import {
  actionBatchRequest,
  actionChange,
  actionCreation,
  actionEventCreation,
  type ActionBatchRequest,
  type ActionCreation,
} from '@/core/records/action'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { findCustomers } from '../customers/customer-search'
import { found, ok, Refusal } from '../replies'
import type { Customer, CustomerAction } from '../salon/records'
import type { Salon } from '../salon/salon'
import { planSeries } from './series'
import { midnight } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'
import { findShop, toToDo } from './current-facts'
import { readAction, toListedResult } from './todo-routes'

type Kind = { code: string; isDefault: string }

/** Whether only the system creates to-dos of this kind. Employees can neither add nor delete them. */
const isSystemKind = ({ code, isDefault }: Kind) => isDefault === 'Y' && code !== 'CALL' && code !== 'SMS'
const findKind = ({ metadata }: Salon, type: string) => (metadata.models.actionType as Kind[]).find(({ code }) => code === type)

/**
 * Adds a to-do for each customer, or a series of to-dos if the request has a rule. `batchCreateSerial` marks the to-dos as created
 * together. The caller has to announce the change.
 */
function addTodos({ salon, me }: StaffCall, customers: Customer[], given: Partial<ActionCreation>, batchCreateSerial?: string) {
  const { type = '', remark = [] } = given
  const kind = findKind(salon, type)
  if (!kind || isSystemKind(kind)) throw new Refusal('INVALID_PARAMS', '请选择要新增的事项！')
  if (String(remark).length > 100) throw new Refusal('INVALID_PARAMS', '请输入1-100个字符的备注内容！')
  const { days, serialType } = planSeries(given)

  return customers.flatMap(({ id: customerId }) => {
    const batchSerial = serialType && randomUUID()
    return days.map((actionTime, index) =>
      salon.actions.add({
        type,
        actionTime,
        remark,
        customerId,
        actionStatus: 'UNFINISHED',
        isNewAction: 'Y',
        createTs: Date.now(),
        createUser: { id: me.id, name: me.name },
        ...(batchCreateSerial && { batchCreateSerial }),
        ...(batchSerial && { batchSerial, serialType, serialTimes: index + 1 }),
      }),
    )
  })
}

function findRequestedCustomers(call: StaffCall<ActionBatchRequest>) {
  const { type: _type, actionTime: _time, remark: _remark, shopId, isAll, ...search } = call.body
  const isSearch = isAll === 'Y' || search.excludeCustomerIds
  const named = [...new Set(search.customerIds)]
  const customers = isSearch ? findCustomers(call, { shopIds: shopId, ...search }) : named.map(call.customer)
  if (!customers.length) throw new Refusal('INVALID_PARAMS', '请选择要新增待办事项的顾客！')
  return customers
}

/** Returns a to-do that can be changed. Refuses the request for visits, purchases and other records that only look like to-dos. */
const findStored = (call: StaffCall<unknown>, id: Id) => found(call.salon.actions.get(readAction(call, id).id))

export const actionChangeRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof createAction>('POST /customer/{merchantId}/action', actionCreation, call => {
    const customer = call.customer(call.body.customerId)
    const added = addTodos(call, [customer], call.body)
    call.announceChange('ACTION', customer.shopId)
    return ok(added, { message: '新增成功' })
  })

  forStaff<typeof createActionBatch>('POST /customer/{merchantId}/customer_action_batch', actionBatchRequest, call => {
    const customers = findRequestedCustomers(call)
    const { type, actionTime, remark } = call.body
    addTodos(call, customers, { type, actionTime, remark }, randomUUID())
    call.announceChange(
      'ACTION',
      customers.map(({ shopId }) => shopId),
    )
    return ok(null, { message: `已为${customers.length}位顾客新增事项` })
  })

  forStaff<typeof updateAction>('PATCH /customer/{merchantId}/action/:id', actionChange, call => {
    const { salon, me, body, id } = call
    const action = findStored(call, id)
    const { remark, feedback = '', actionStatus, isNewAction, batchCreateSerial } = body
    const isFinished = action.actionStatus === 'FINISHED'
    // The employee who has finished the to-do can send the feedback again, because the first response may have been lost.
    if (actionStatus === 'FINISHED' && isFinished && action.finishUser !== me.name) {
      throw new Refusal('ACTION_FINISHED', `该事项已由${action.finishUser}完成`)
    }
    if (remark) {
      // Finishing a to-do doesn't change the remarks of its batch.
      const batch = actionStatus === 'FINISHED' && String(remark) === String(action.remark) ? undefined : batchCreateSerial
      const customerIds = new Set(call.customers().map(customer => customer.id))
      const isOfBatch = (each: CustomerAction) => !!batch && each.batchCreateSerial === batch && customerIds.has(each.customerId)
      const changed = salon.actions.where(each => (each === action || isOfBatch(each)) && String(each.remark) !== String(remark))
      if (changed.length) refuseUnless(me, 'changeTodos')
      for (const each of changed) each.remark = remark.map(String)
    }
    if (isNewAction === 'N') action.isNewAction = 'N'
    if (actionStatus === 'FINISHED') action.feedback = feedback
    if (actionStatus === 'FINISHED' && !isFinished) {
      const { ext } = toToDo(salon, action)
      Object.assign(action, { ext, actionStatus, finishTs: Date.now(), finishUser: me.name, isNewAction: 'N' })
    }
    if (remark || actionStatus) call.announceChange('ACTION', findShop(salon, action))
    return ok(null, { message: actionStatus === 'FINISHED' ? '事项已完成' : '修改成功' })
  })

  forStaff<typeof deleteAction>('DELETE /customer/{merchantId}/action/:id', call => {
    const { salon, me, query, id } = call
    const today = midnight(Date.now())
    const customerIds = new Set(call.customers().map(customer => customer.id))
    const isOfSeries = ({ batchSerial, batchCreateSerial, actionTime, customerId }: CustomerAction) =>
      customerIds.has(customerId)
      && ((!!query.batchSerial && batchSerial === query.batchSerial && actionTime >= today)
        || (!!query.batchCreateSerial && batchCreateSerial === query.batchCreateSerial))
    const series = salon.actions.where(isOfSeries)
    // If a colleague has deleted the to-do itself, the rest of its series or batch can still be deleted.
    const action = (!salon.actions.has(id) && series[0]) || findStored(call, id)
    const kind = findKind(salon, action.type)
    if (kind && isSystemKind(kind)) throw new Refusal('AUTHORITY_FAIL', '系统事项不能删除')
    if (action.actionTime < today) refuseUnless(me, 'changeTodos')
    for (const each of new Set([action, ...series])) salon.actions.delete(each.id)
    call.announceChange('ACTION', findShop(salon, action))
    return ok(null, { message: '删除成功' })
  })

  forStaff<typeof createActionEventMapping>('POST /customer/{merchantId}/action_event_mapping', actionEventCreation, call => {
    const { salon, body } = call
    const action = findStored(call, Number(body.customerActionId))
    const { type, ext, relatedId } = body
    if (type !== 'COUPON' && type !== 'RESERVATION') throw new Refusal('INVALID_PARAMS', '参数校验失败')
    call.announceChange('ACTION', findShop(salon, action))
    // Only the id of a booking is stored, because the booking can change.
    const result = type === 'RESERVATION' ? { relatedId } : { ext }
    return ok(toListedResult(salon, salon.mappings.add({ type, customerActionId: action.id, customerId: action.customerId, ...result })))
  })

  forStaff<typeof deleteCustomerRemark>('DELETE /customer/{merchantId}/customer_remark/:id', ({ salon, id }) => {
    const remarks = salon.metadata.models.customerRemark as { id: Id }[]
    const index = remarks.findIndex(remark => remark.id === id)
    if (index < 0) throw new Refusal('NOT_FOUND', '该备注已经被删除')
    remarks.splice(index, 1)
    salon.metadata.touch('customerRemark')
    return ok(null, { message: '删除成功' })
  })
}
