import type { getReservationCount, getReservationSummary } from '@/core/calls/reservations'
import { ids, type Routes } from '../api'
import { ok } from '../replies'
import type { Reservation } from '../salon/records'
import { listOf } from '../scope'
import { isWork } from '../sign-in/roles'

function isThen({ startTime }: Reservation, { startTime: from, endTime: until }: { startTime?: string; endTime?: string }) {
  return startTime >= Number(from ?? 0) && startTime <= Number(until ?? Infinity)
}

/** The appointment book. */
export const reservationRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getReservationCount>('GET /reservation/{merchantId}/reservation_num', ({ salon, me, query }) => {
    const isMeant = isWork(me, query.shopId, ids(query.userId))
    const [statuses, nos] = [listOf(query.statusList), listOf(query.userNos)]
    const found = salon.reservations.where(each =>
      !!each.customerId && isThen(each, query) && isMeant(each)
      && (!statuses.length || statuses.includes(each.status))
      && (!nos.length || nos.includes(each.userNo!)))
    return ok(found.length)
  })

  forStaff<typeof getReservationSummary>('GET /reservation/{merchantId}/reservation_summary', ({ customers, salon, query }) => {
    const hers = new Set(customers(query).map(each => each.id))
    const all = salon.reservations.where(each => hers.has(each.customerId!) && isThen(each, query))
    const by = (channel: string) => all.filter(each => each.channel === channel).length
    const came = all.filter(each => each.status === 'SETTLED' || each.status === 'BILL').length
    return ok({
      count: {
        totalCountNum: all.length,
        appCountNum: by('APP'),
        miniproCountNum: by('MINIPRO'),
        pcCountNum: by('PC'),
        reservationServiceNum: came,
        reservationServiceRate: all.length ? Math.round((came / all.length) * 100) : 0,
      },
    })
  })
}
