import { daysAgo } from '@/core/format/dates'
import { isAdviser } from '@/core/metadata/roles'
import type { Department } from '@/core/records/shop'
import type { StaffUser } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'

/** Number of days after leaving during which an adviser can still be chosen. */
const daysAfterLeaving = 90

export const findSelectableAdvisers = (staff: readonly StaffUser[], now: EpochMs) =>
  staff.filter(
    ({ levels, status, disabledDate }) =>
      levels?.some(({ positionNo }) => isAdviser(positionNo))
      && !(status === 'DISABLED' && disabledDate && daysAgo(disabledDate, now) > daysAfterLeaving),
  )

export function findDefaultAdviser(advisers: readonly StaffUser[], departments: readonly Department[], shopId: Id) {
  const first = departments.find(each => each.shopId === shopId)?.no
  return advisers.find(each => each.shopId === shopId && each.departmentNo === first)
}

/** Returns the beauticians in an adviser's group, or none if the adviser doesn't lead a group. */
export const beauticiansOf = (staff: readonly StaffUser[], { groupNo, shopId }: Pick<StaffUser, 'groupNo' | 'shopId'>) =>
  groupNo ? staff.filter(each => each.shopId === shopId && each.groupSubNo === groupNo) : []
