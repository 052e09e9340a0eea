import type { SignedInUser } from '@/core/records/staff'
import type { SelectionParams } from '@/salon/shop-bar/selection-params'

/**
 * Returns the ids of the chosen advisers and beauticians or, if none are chosen, of the user, as comma-separated texts. Employees with both
 * positions count as advisers; those with neither are left out. A text is `undefined` if it would be empty.
 */
export function groupStaffByPosition(chosen: SelectionParams['user'] = [], user: SignedInUser) {
  const people: typeof chosen = chosen.length ? chosen : [user]
  const positionOf = ({ positionNo, managerRole }: (typeof people)[number]) =>
    ['FIRST', 'SECOND'].find(position => position === positionNo || position === managerRole)
  const joinIds = (position: string) =>
    people
      .filter(each => positionOf(each) === position)
      .map(({ id, userId }) => userId ?? id)
      .join() || undefined
  return { adviserNos: joinIds('FIRST'), beauticianNos: joinIds('SECOND') }
}
