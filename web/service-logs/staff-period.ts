import type { StaffPeriod } from '@/core/records/service-log'
import type { useDateRange } from '@/kit/date-picker/use-date-range'
import type { SelectionParams } from '@/salon/shop-bar/selection-params'

/** Converts the choices to a query. Without chosen employees, the query covers all employees of the shop. */
export function toStaffQuery(
  { shop, user = [] }: SelectionParams,
  { startTime, endTime }: ReturnType<typeof useDateRange>,
): Omit<StaffPeriod, 'pageNum' | 'pageSize'> {
  const userIds = user.flatMap(({ id, userId }) => id ?? userId ?? [])
  return {
    shopId: shop?.[0]?.id ?? null,
    userIds: userIds.length ? userIds : null,
    startTime: startTime.value,
    endTime: endTime.value,
  }
}
