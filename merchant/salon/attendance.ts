import type { StaffAttendance } from '@/core/records/attendance'
import type { EpochMs, Id } from '@/core/wire'
import type { Random } from './random'
import type { Staff } from './records'
import { day, hour, midnight, minute } from './time'

export interface WorkDay extends StaffAttendance {
  userId: Id
  shopId: Id
  /** Midnight of the day. */
  date: EpochMs
  attendanceRecords: { checkInTime: EpochMs; checkOutTime?: EpochMs }[]
}

const opens = 10 * hour
const closes = 20 * hour

/** When the shops' staff came and went on the last days, the newest first. Whoever is in today hasn't left yet. */
export function createWorkDays(staff: Iterable<Staff>, random: Random, now: EpochMs): WorkDay[] {
  const today = midnight(now)
  return [...staff].flatMap(({ id: userId, shopId }) => {
    if (!shopId) return []
    return Array.from({ length: 8 }, (_, back): WorkDay => {
      const date = midnight(today, -back)
      const checkInTime = date + opens - random.between(2, 20) * minute
      const checkOutTime = date + closes + random.between(0, 40) * minute
      const isFree = (userId + date / day) % 7 < 1 && back > 0
      const attendanceRecords =
        isFree || checkInTime > now ? [] : [{ checkInTime, ...(checkOutTime <= now && { checkOutTime }) }]
      return { userId, shopId, date, attendanceRecords }
    })
  })
}
