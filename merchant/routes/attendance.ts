import type { getAttendanceRecords } from '@/core/calls/attendance'
import { ids, type Routes } from '../api'
import { page } from '../replies'
import { isWork } from '../sign-in/roles'

/** When the staff came and went. */
export const attendanceRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getAttendanceRecords>('GET /attendance/{merchantId}/attendance_record', ({ salon, me, query }) => {
    const { startTime = 0, endTime = Infinity } = query
    const isMeant = isWork(me, query.shopId, ids(query.userIds))
    return page(salon.workDays.filter(day => day.date >= Number(startTime) && day.date <= Number(endTime) && isMeant(day)), query)
  })
}
