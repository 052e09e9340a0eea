/*
 * Lists the follow-up actions of the customers whom the caller may see, sums them up over a span
 * of time, and deletes customer remarks. Both reading routes first ask customers(query) for those
 * customers and then keep the actions whose customerId is among them, so an action is never looked
 * up without that limit. Deleting a remark works on the shared metadata and touches neither
 * customers nor actions.
 */
import type { deleteCustomerRemark } from '@/core/calls/customers'
import type { Id } from '@/core/wire'
import type { Routes } from '../api'
import { ok, page, Refusal } from '../replies'
import type { CustomerAction } from '../salon/records'
import { day, midnight } from '../salon/time'

/** By which columns a list may be sorted, as the web app names them. */
const columns: Record<string, (action: CustomerAction) => number> = {
  'a.ACTION_TIME': action => action.actionTime,
  'a.CREATE_TS': action => action.createTs,
}

/**
 * Without a whole there is nothing to divide by, so the answer is 0 rather than NaN; 3 of 8 gives
 * 38.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

/** What there is to do about customers. */
export const actionRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /customer/{merchantId}/todo', ({ customers, salon, query }) => {
    const { actionTime, actionStatus, orderCloums = '', orderSorts } = query
    const today = midnight(Date.now())
    const hers = new Map(customers(query).map(each => [each.id, each]))
    // A column that isn't in the table falls back to the action time, so an unknown name sorts
    // instead of failing.
    const valueOf = columns[orderCloums] ?? columns['a.ACTION_TIME']
    const turn = orderSorts === 'desc' ? -1 : 1
    const rows = salon.actions
      .where(action => hers.has(action.customerId)
        && (!actionStatus || action.actionStatus === actionStatus)
        && (actionTime !== 'TODAY' || (action.actionTime >= today && action.actionTime < today + day)))
      .sort((a, b) => turn * (valueOf(a) - valueOf(b)) || a.id - b.id)
    const { content, count } = page(rows, query)
    // The action is spread last, so where both have a field, such as id, the row carries that of
    // the action and not of the customer.
    return ok(content.map(action => ({ ...hers.get(action.customerId), ...action })), { count })
  })

  forStaff('GET /customer/{merchantId}/customer_action_summary', ({ customers, salon, query }) => {
    const { startTime = 0, endTime = Infinity } = query
    const isThen = (time: number) => time >= Number(startTime) && time <= Number(endTime)
    const hers = new Set(customers(query).map(each => each.id))
    const actions = salon.actions.where(action => hers.has(action.customerId) && isThen(action.actionTime))
    const finished = actions.filter(action => action.actionStatus === 'FINISHED').length
    // All figures are about actions due in the span, both ends included. The new ones among them
    // were also created in it. With 8 actions and 3 finished, 5 are unfinished and the rate is
    // "38%".
    return ok({
      count: {
        totalCountNum: actions.length,
        newCountNum: actions.filter(action => isThen(action.createTs)).length,
        finishedCountNum: finished,
        unFinishedCountNum: actions.length - finished,
        finishedCountRate: `${percent(finished, actions.length)}%`,
      },
    })
  })

  forStaff<typeof deleteCustomerRemark>('DELETE /customer/{merchantId}/customer_remark/:id', ({ salon, id }) => {
    const remarks = salon.metadata.models.customerRemark as { id: Id }[]
    const place = remarks.findIndex(remark => remark.id === id)
    if (place < 0) throw new Refusal('NOT_FOUND', '该备注已经被删除')
    // The array belongs to the metadata itself, so the splice takes effect there, and touch then
    // names the model that has changed.
    remarks.splice(place, 1)
    salon.metadata.touch('customerRemark')
    return ok(null, { message: '删除成功' })
  })
}
