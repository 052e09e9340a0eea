import type { getActionDetail } from '@/core/calls/actions'
import type { getTodoList } from '@/core/calls/todos'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { found, ok, page } from '../replies'
import { findDayRecord } from '../dynamics/day-records'
import type { ActionEventMapping, DatedAction } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day, midnight } from '../salon/time'
import { isAssignedTo, listOf } from '../scope'
import { byColumn } from '../sorting'
import { findShop, toToDo } from './current-facts'

export function toListedResult(salon: Salon, stored: ActionEventMapping): ActionEventMapping {
  const mapping = { ...stored, shopId: findShop(salon, stored) }
  const booking = mapping.type === 'RESERVATION' && salon.reservations.get(mapping.relatedId!)
  if (!booking) return mapping
  const { status, startTime, endTime, userName, property } = booking
  const relatedStatus = status === 'CANCEL' ? status : 'NORMAL'
  return { ...mapping, relatedStatus, ext: { reservation: { startTime, endTime, userName, property } } }
}

const columns = {
  'a.ACTION_TIME': (action: DatedAction) => action.actionTime,
  'a.CREATE_TS': (action: DatedAction) => action.createTs,
}

/**
 * Returns a filter for to-dos by day: today ("TODAY"), earlier days ("TODAY_BEFORE"), or today and later (the default). If the query has
 * `beforDate`, that day replaces today, and the default finds only to-dos of that day.
 */
function actionDayFilter({ actionTime: when = 'TODAY_AFTER', beforDate }: Record<string, string | undefined>) {
  const from = midnight(Number(beforDate) || Date.now())
  const until = from + day
  return ({ actionTime }: DatedAction) => {
    if (when === 'TODAY') return actionTime >= from && actionTime < until
    if (when === 'TODAY_BEFORE') return actionTime < from
    return actionTime >= from && (!beforDate || actionTime < until)
  }
}

/** Returns a to-do, visit, purchase, booking or review. Refuses the request if the user may not see the customer. */
export function readAction({ salon, customer }: StaffCall<unknown>, id: Id): DatedAction {
  const action = found(salon.actions.get(id) ?? findDayRecord(salon, id))
  customer(action.customerId)
  return action
}

export const actionRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getTodoList>('GET /customer/{merchantId}/todo', ({ customers, salon, query }) => {
    const staff = listOf(query.userNos).filter(no => no !== '-1')
    const isAssigned = (customer: Parameters<typeof isAssignedTo>[0]) =>
      !staff.length || isAssignedTo(customer, 'FIRST', staff) || isAssignedTo(customer, 'SECOND', staff)
    const byId = new Map(
      customers(query)
        .filter(isAssigned)
        .map(each => [each.id, each]),
    )
    const isListed = actionDayFilter(query)
    const compare = byColumn(columns, query)
    const rows = salon.actions
      .where(
        action => byId.has(action.customerId) && isListed(action) && (!query.actionStatus || action.actionStatus === query.actionStatus),
      )
      .sort((a, b) => compare(a, b) || a.actionTime - b.actionTime || a.id - b.id)
    const { content, count } = page(rows, { pageSize: 20, ...query })
    return ok(
      content.map(action => {
        const { no, name, mobile, gender, avatar, departmentNo, stage, classifyCode, classifySubCode, classifyThdCode } = byId.get(
          action.customerId,
        )!
        return {
          no,
          name,
          mobile,
          gender,
          avatar,
          departmentNo,
          stage,
          classifyCode,
          classifySubCode,
          classifyThdCode,
          ...toToDo(salon, action),
        }
      }),
      { count },
    )
  })

  forStaff<typeof getActionDetail>('GET /customer/{merchantId}/action/:id', call => {
    const { salon, id } = call
    const customerAction = readAction(call, id)
    return ok({
      customer: salon.customers.get(customerAction.customerId),
      customerAction: toToDo(salon, customerAction),
      actionEventMappingList: salon.mappings.where(each => each.customerActionId === id).map(each => toListedResult(salon, each)),
    })
  })
}
