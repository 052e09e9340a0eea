import type { getActionList, getDailyActions, getMonthlyVisits, getVisitDays } from '@/dynamics/calls/dynamics'
import type { ListedAction } from '@/core/records/dynamics'
import type { EpochMs, Id } from '@/core/wire'
import { customerSearch } from '@/core/records/customer-lists'
import { parseChoices, type Routes, type StaffCall } from '../api'
import { findCustomers, sortCustomers } from '../customers/customer-search'
import { toToDo } from '../follow-ups/current-facts'
import { ok, page } from '../replies'
import { findDayRecords } from './day-records'
import type { Salon } from '../salon/salon'
import { groupBy } from '../salon/table'
import { day, midnight } from '../salon/time'
import { listOf } from '../scope'
import { refuseUnless } from '../sign-in/roles'
import type { DatedAction } from '../salon/records'

/**
 * Returns the to-dos, visits, purchases, bookings and reviews of these customers in a period, earliest first. The period includes the time
 * `until`.
 */
function findActions(salon: Salon, customerIds: Id[], { from = 0, until = Infinity }: { from?: EpochMs; until?: EpochMs }): DatedAction[] {
  const wanted = new Set(customerIds)
  const isInPeriod = (time: EpochMs) => time >= from && time <= until
  const toDos = salon.actions.where(action => wanted.has(action.customerId) && isInPeriod(action.actionTime))
  return [...toDos.map(toDo => toToDo(salon, toDo)), ...findDayRecords(salon, wanted, isInPeriod)].sort(
    (a, b) => a.actionTime - b.actionTime,
  )
}

type Caller = Pick<StaffCall, 'salon' | 'me' | 'role' | 'customers'>

/**
 * Returns a page of the customers that match a search, each with the actions in the requested period. Customers without any actions are
 * included. `count` is the number of customers on all pages.
 */
function findCustomersWithActions(call: Caller, { typeList, startTime, endTime, ...search }: Record<string, unknown>) {
  const types = listOf(typeList)
  const { content, count } = page(sortCustomers(findCustomers(call, search), call, search), search)
  const period = { from: Number(startTime ?? 0), until: Number(endTime ?? Infinity) }
  const actions = groupBy(
    findActions(
      call.salon,
      content.map(({ id }) => id),
      period,
    ),
    ({ customerId }) => customerId,
  )
  const rows = content.map(customer => ({
    customer,
    actions: (actions.get(customer.id) ?? []).filter(({ type }) => !types.length || types.includes(type)),
  }))
  return { rows, count }
}

function visitDaysOf(customerId: Id, actions: DatedAction[]) {
  const daysWith = (wanted: string) => actions.filter(({ type }) => type === wanted).map(({ actionTime }) => midnight(actionTime))
  const purchases = new Set(daysWith('CONSUME'))
  return [...new Set(daysWith('SERVICE'))].map(actionDay => ({ customerId, actionDay, isConsume: purchases.has(actionDay) }))
}

/** Returns the same time on the first day of the month. */
const monthStart = (time: EpochMs) => new Date(time).setDate(1)

const states = ['finished', 'unfinished', 'expired'] as const
const stateNames = { finished: '已完成', unfinished: '未完成', expired: '已过期' } as const

function findActionState({ actionStatus, actionTime }: DatedAction): 'finished' | 'expired' | 'unfinished' {
  if (actionStatus === 'FINISHED') return 'finished'
  return actionTime < midnight(Date.now()) ? 'expired' : 'unfinished'
}

export const dynamicsRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getDailyActions>('POST /customer/{merchantId}/daily_action', customerSearch, call => {
    const { rows, count } = findCustomersWithActions(call, call.body)
    return ok(rows, { count })
  })

  forStaff<typeof getVisitDays>('POST /customer/{merchantId}/monthly_action_detail', customerSearch, call => {
    const { rows, count } = findCustomersWithActions(call, call.body)
    return ok(
      rows.map(({ customer, actions }) => ({ customer, actions: visitDaysOf(customer.id, actions) })),
      { count },
    )
  })

  forStaff<typeof getMonthlyVisits>('POST /customer/{merchantId}/monthly_action', customerSearch, call => {
    const { rows, count } = findCustomersWithActions(call, call.body)
    return ok(
      rows.map(({ customer, actions }) => {
        const months = groupBy(visitDaysOf(customer.id, actions), ({ actionDay }) => monthStart(actionDay))
        return {
          customer,
          actions: [...months].map(([actionMonth, days]) => ({
            customerId: customer.id,
            actionMonth,
            actionTimes: days.length,
            isConsume: days.some(({ isConsume }) => isConsume),
          })),
        }
      }),
      { count },
    )
  })

  forStaff<typeof getActionList>('GET /customer/{merchantId}/action/list', ({ salon, me, query, customer }) => {
    refuseUnless(me, 'seeCustomerDynamics')
    const { id, birthType } = customer(query.customerId)
    const wanted = parseChoices(query.actionStatusList, states)
    // Includes the whole last day, because the app may send the beginning of the day instead of its end.
    const period = { from: Number(query.startTs ?? 0), until: query.endTs ? midnight(Number(query.endTs)) + day - 1 : Infinity }
    const found = findActions(salon, [id], period).filter(action => !wanted.length || wanted.includes(findActionState(action)))
    const types = salon.metadata.models.actionType as { code: string; name: string }[]
    const rows = found.map((action): ListedAction => {
      const { type, actionTime, feedback, remark, finishUser, createTs, serialTimes, ext } = action
      return {
        id: action.id,
        type,
        typeName: types.find(({ code }) => code === type)?.name ?? '',
        actionTime,
        status: stateNames[findActionState(action)],
        feedback,
        remark: remark?.[0],
        finishUser,
        createTs,
        serialTimes,
        customer: { birthType },
        ext,
      }
    })
    const { content, count } = page(rows, query)
    const typeNumList = [...groupBy(found, ({ type }) => type)].map(([type, { length }]) => ({ type, num: length }))
    return ok({ data: content, typeNumList }, { count })
  })
}
