import type { StaffPeriod } from '@/core/calls/service-logs'
import type { useDateRange } from '@/kit/date-picker/use-date-range'
import type { StaffChoice } from './pages'

/** Whose work of which days is asked for; nobody chosen stands for everybody of the shop. */
export function staffPeriod({ shop, user = [] }: StaffChoice, { startTime, endTime }: ReturnType<typeof useDateRange>): Omit<StaffPeriod, 'pageNum' | 'pageSize'> {
  const userIds = user.flatMap(({ id, userId }) => id ?? userId ?? [])
  return {
    shopId: shop?.[0]?.id ?? null,
    userIds: userIds.length ? userIds : null,
    startTime: startTime.value,
    endTime: endTime.value,
  }
}
