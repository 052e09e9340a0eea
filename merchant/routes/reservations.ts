import { ids, type Routes } from '../api'
import { ok } from '../replies'
import type { Reservation } from '../salon/records'
import { seesShop } from '../sign-in/roles'

type Query = Record<string, string | undefined>

function isIn({ startTime }: Reservation, { startTime: from, endTime: until }: Query) {
  return startTime >= Number(from ?? 0) && startTime <= Number(until ?? Infinity)
}

/** The appointment book. */
export const reservationRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /reservation/{merchantId}/reservation_num', ({ salon, me, query }) => {
    const { shopId, statusList, userNos, userId } = query
    const nos = userNos?.split(',').filter(Boolean) ?? []
    const found = salon.reservations.where(each =>
      !!each.customerId && isIn(each, query) && seesShop(me, each.shopId)
      && (!Number(shopId) || each.shopId === Number(shopId))
      && (!statusList || statusList.split(',').includes(each.status))
      && (!nos.length || nos.includes(each.userNo!))
      && (!userId || ids(userId).includes(each.userId!)))
    return ok(found.length)
  })

  forStaff('GET /reservation/{merchantId}/reservation_summary', ({ customers, salon, query }) => {
    const hers = new Set(customers(query).map(each => each.id))
    const all = salon.reservations.where(each => hers.has(each.customerId!) && isIn(each, query))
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
