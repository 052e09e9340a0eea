import type { getCustomerActions } from '@/core/calls/actions'
import type { getCustomerActionSummary, getBookingSummary } from '@/core/calls/figures'
import type { Id } from '@/core/wire'
import { parseChoices, type Routes } from '../api'
import { toToDo } from '../follow-ups/current-facts'
import { findStaff } from './readers'
import { ok, page } from '../replies'
import { percent } from '../salon/figures'
import type { CustomerAction, Booking, Staff } from '../salon/records'
import { calculateShowRate, findBookings, findToDos, hasCome, ownerFinder, periodFilter } from './work-audit'

const isFinished = ({ actionStatus }: CustomerAction) => actionStatus === 'FINISHED'

/**
 * Counts bookings by channel, and those whose customer came. Cancelled bookings count like others. Future bookings don't lower
 * `reservationServiceRate`.
 */
function countBookings(bookings: Booking[]) {
  const by = (channel: string) => bookings.filter(each => each.channel === channel).length
  return {
    total: bookings.length,
    app: by('APP'),
    minipro: by('MINIPRO'),
    pc: by('PC'),
    reservationServiceNum: bookings.filter(hasCome).length,
    reservationServiceRate: calculateShowRate(bookings),
  }
}

export const workAuditRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCustomerActionSummary>('GET /customer/{merchantId}/customer_action_summary', call => {
    const { salon, query } = call
    const isInPeriod = periodFilter(query)
    const toDos = findToDos(call, query)
    const [ownerOf, byOwner] = [ownerFinder(salon), new Map<Staff | undefined, CustomerAction[]>()]
    for (const toDo of toDos) byOwner.set(ownerOf(toDo), [...(byOwner.get(ownerOf(toDo)) ?? []), toDo])

    const countOf = (actions: CustomerAction[]) => {
      const finishedNum = actions.filter(isFinished).length
      return {
        totalNum: actions.length,
        newNum: actions.filter(({ createTs }) => isInPeriod(createTs)).length,
        finishedNum,
        unFinishedNum: actions.length - finishedNum,
      }
    }
    const { totalNum, newNum, finishedNum, unFinishedNum } = countOf(toDos)
    return ok({
      count: {
        totalCountNum: totalNum,
        newCountNum: newNum,
        finishedCountNum: finishedNum,
        unFinishedCountNum: unFinishedNum,
        finishedCountRate: `${percent(finishedNum, totalNum)}%`,
      },
      data: [...byOwner]
        .map(([staff, actions]) => ({ userNo: staff?.no ?? '', userName: staff?.name, ...countOf(actions) }))
        .sort((one, other) => one.userNo.localeCompare(other.userNo)),
    })
  })

  forStaff<typeof getCustomerActions>('GET /customer/{merchantId}/customer_action', call => {
    const { salon, query } = call
    const [type = 'TOTAL'] = parseChoices(query.type, ['TOTAL', 'NEW', 'FINISHED', 'UNFINISHED'])
    const [ownerOf, isInPeriod] = [ownerFinder(salon), periodFilter(query)]
    const isOfType = (toDo: CustomerAction) => type === 'TOTAL' || (type === 'NEW' ? isInPeriod(toDo.createTs) : toDo.actionStatus === type)
    const found = findToDos(call, query)
      .filter(toDo => isOfType(toDo) && (!query.userNo || ownerOf(toDo)?.no === query.userNo))
      .sort((one, other) => other.actionTime - one.actionTime || other.id - one.id)
    const { content, count } = page(found, query)
    return ok(
      content
        .map(stored => toToDo(salon, stored))
        .map(({ ext, ...toDo }) => ({
          ...salon.customers.get(toDo.customerId)!,
          ...toDo,
          actionId: toDo.id,
          ext: ext && JSON.stringify(ext),
        })),
      { count },
    )
  })

  forStaff<typeof getBookingSummary>('GET /reservation/{merchantId}/reservation_summary', call => {
    const bookings = findBookings(call, call.query)
    const rowOf = (userId: Id, userName: string) => {
      const own = bookings.filter(each => (each.userId ?? 0) === userId)
      return own.length ? [{ userId, userName, ...countBookings(own) }] : []
    }
    const { total, app, minipro, pc, ...came } = countBookings(bookings)
    return ok({
      count: { totalCountNum: total, appCountNum: app, miniproCountNum: minipro, pcCountNum: pc, ...came },
      data: [...findStaff(call, call.query).flatMap(({ id, name }) => rowOf(id, name)), ...rowOf(0, '未指定')],
    })
  })
}
