import type { AssignedStaff, ManagerRole, PositionNo } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer, Staff } from './records'
import type { Salon } from './salon'
import { midnight } from './time'

/** For so many days a customer counts as newly given to somebody. */
const newForDays = 7

/** The fields of a customer that say who looks after her; whoever has nobody belongs to the pool. */
export function assignStaff(users: Customer['users']) {
  const numbers = (positionNo: string) => users.filter(user => user.positionNo === positionNo).map(user => user.no)
  const [distributionUserNo] = numbers('FIRST')
  const [distributionSubUserNo, distributionThdUserNo] = numbers('SECOND')
  const isPolling: Customer['isPolling'] = users.length ? 'N' : 'Y'
  return { users, distributionUserNo, distributionSubUserNo, distributionThdUserNo, isPolling }
}

/** When a customer was last given to somebody; to an adviser or beautician it matters when she was given to herself. */
export function lastAssignedAt({ users }: Customer, { no }: Staff, role: ManagerRole): EpochMs {
  const isOwn = role === 'FIRST' || role === 'SECOND'
  return Math.max(0, ...users.filter(user => !isOwn || (user.no === no && user.positionNo === role)).map(user => user.since))
}

export const isNewlyAssigned = (customer: Customer, staff: Staff, role: ManagerRole) =>
  lastAssignedAt(customer, staff, role) >= midnight(Date.now(), 1 - newForDays)

/** Members of staff of a shop by their numbers there, as those who look after a customer from now on. */
export function findAssignedStaff({ staff }: Salon, shopId: Id | undefined, users: AssignedStaff[]): Customer['users'] {
  return users.map(({ positionNo, no }) => {
    const isKnown = staff.where(each => each.shopId === shopId && each.no === String(no)).length > 0
    if (!isKnown) throw new Refusal('INVALID_PARAMS', '没有找到该员工')
    return { positionNo, no: String(no), since: Date.now() }
  })
}

/** In each position that is named these take the place of who was there; whoever stays has been there all along. */
export function replaceStaff({ users }: Customer, named: Customer['users'], cleared: readonly PositionNo[] = []) {
  const replaced = [...cleared, ...named.map(({ positionNo }) => positionNo)]
  const kept = users.filter(({ positionNo }) => !replaced.includes(positionNo))
  const sinceBefore = ({ positionNo, no }: AssignedStaff) =>
    users.find(user => user.positionNo === positionNo && user.no === no)
  return assignStaff([...kept, ...named.map(user => sinceBefore(user) ?? user)])
}
