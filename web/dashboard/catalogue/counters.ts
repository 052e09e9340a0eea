import { getDistributionCount } from '@/core/calls/customers'
import { getReservationCount } from '@/core/calls/reservations'
import { queryServiceLogBills } from '@/core/calls/service-logs'
import { getUserActionCounts } from '@/core/calls/staff'
import { periodOf } from '@/core/format/dates'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id, Reply } from '@/core/wire'

/** Asks how much waits for somebody; where there can't be anything it doesn't ask. */
type Counter = (user: SignedInUser, shopId: Id) => Promise<Reply<number | null | undefined>> | undefined

const today = () => {
  const { start: startTime, end: endTime } = periodOf('day', metadata.getTs())
  return { startTime, endTime }
}

/** Today's appointments: her own, those of an adviser's group, or the shop's. */
const countAppointments: Counter = ({ id, no = '', managerRole, groupUserNos = [] }, shopId) => {
  if (shopId <= 0) return
  return getReservationCount({
    shopId,
    ...today(),
    statusList: 'NORMAL,EXPIRED',
    ...(managerRole === 'FIRST' && { userNos: [...new Set([...groupUserNos, no])].join() }),
    ...(managerRole === 'SECOND' && { userId: id }),
  })
}

/** Customers that she has been given lately. */
const countNewCustomers: Counter = ({ no, managerRole }, shopIds) => {
  const isAdviser = managerRole === 'FIRST'
  if (shopIds <= 0 || !no || !(isAdviser || managerRole === 'SECOND')) return
  return getDistributionCount({ shopIds: [shopIds], userNos: [no], [isAdviser ? 'adviserNos' : 'beauticianNos']: [no] })
}

const countApprovals: Counter = async () => {
  const reply = await getUserActionCounts([{ module: 'APPROVAL', params: {} }])
  return { ...reply, content: reply.content?.find(({ module }) => module === 'APPROVAL')?.count }
}

/** Her visits of today about which nobody has written yet. */
const countUnfilledLogs: Counter = async ({ id, shopId = null }) => {
  const reply = await queryServiceLogBills({ shopId, userIds: [id!], pageNum: 1, pageSize: 20, ...today(), isFill: 'N' })
  return { ...reply, content: reply.count }
}

/** What waits behind functions, by their keys. */
export const counters: Record<string, Counter> = {
  reservation: countAppointments,
  customer: countNewCustomers,
  approve: countApprovals,
  serviceLog: countUnfilledLogs,
}
