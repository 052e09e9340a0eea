import { getShiftConfigs } from '@/core/calls/attendance'
import type { ShiftConfig } from '@/core/records/attendance'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'

/** Loads the shifts of a shop, without deleted ones. Shop 0 is head office. */
export const loadShifts = async (shopId: Id) => contentOf(await getShiftConfigs({ shopId })).filter(({ status }) => status !== 'DELETED')

export const shiftLabel = ({ name, checkInTimeValue, checkOutTimeValue }: ShiftConfig) => `${name} ${checkInTimeValue}-${checkOutTimeValue}`
