import type { Subject } from '@/core/changes'
import { countServiceLogBills, getDistributionCount, getBookingCount, getUserActionCounts } from '@/core/calls/figures'
import { getNow } from '@/core/format/clock'
import { periodOf } from '@/core/format/dates'
import { isAdviser, isBeautician, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { Id, Reply } from '@/core/wire'

/** Loads the number for a tile's badge. Returns `undefined`, without a request, if the tile has no badge for this user. */
type Counter = (user: SignedInUser, shopId?: Id) => Promise<Reply<number | null | undefined>> | undefined

const todayPeriod = () => {
  const { start: startTime, end: endTime } = periodOf('day', getNow())
  return { startTime, endTime }
}

const countBookings: Counter = ({ id, no = '', managerRole, groupUserNos = [] }, shopId) => {
  if (!shopId) return
  return getBookingCount({
    shopId,
    ...todayPeriod(),
    statusList: 'NORMAL,EXPIRED',
    ...(isAdviser(managerRole) && { userNos: [...new Set([...groupUserNos, no])].join() }),
    ...(isBeautician(managerRole) && { userId: id }),
  })
}

const countNewCustomers: Counter = ({ no, managerRole }, shopId) => {
  if (!shopId || !no || !servesCustomers(managerRole)) return
  return getDistributionCount({ shopIds: [shopId], userNos: [no], [isAdviser(managerRole) ? 'adviserNos' : 'beauticianNos']: [no] })
}

const countApprovals: Counter = async () => {
  const reply = await getUserActionCounts([{ module: 'APPROVAL', params: {} }])
  return { ...reply, content: reply.content?.find(({ module }) => module === 'APPROVAL')?.count }
}

const countUnfilledLogs: Counter = async ({ id, shopId = null }) => {
  const reply = await countServiceLogBills({ shopId, userIds: [id!], pageNum: 1, pageSize: 20, ...todayPeriod(), isFill: 'N' })
  return { ...reply, content: reply.count }
}

/**
 * How the number of a tile's badge is loaded, by the tile's key. After a change of the subjects in `of`, it is loaded again; with
 * `isOfShop`, only after changes in the shown shop.
 */
export const counters: Record<string, { count: Counter; of: Subject | Subject[]; isOfShop?: true }> = {
  reservation: { count: countBookings, of: 'booking', isOfShop: true },
  customer: { count: countNewCustomers, of: 'customer', isOfShop: true },
  approve: { count: countApprovals, of: 'approval' },
  serviceLog: { count: countUnfilledLogs, of: ['log', 'bill'] },
}
