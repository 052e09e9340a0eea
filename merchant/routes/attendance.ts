import { ids, type Routes } from '../api'
import { page } from '../replies'
import { seesShop } from '../sign-in/roles'

/** When the staff came and went. */
export const attendanceRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /attendance/{merchantId}/attendance_record', ({ salon, me, query }) => {
    const { startTime = 0, endTime = Infinity, userIds, shopId } = query
    const wanted = ids(userIds)
    const rows = salon.workDays.filter(day =>
      day.date >= Number(startTime) && day.date <= Number(endTime)
      && (!wanted.length || wanted.includes(day.userId))
      && (!Number(shopId) || day.shopId === Number(shopId))
      && seesShop(me, day.shopId))
    return page(rows, query)
  })
}
