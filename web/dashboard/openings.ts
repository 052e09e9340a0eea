import dayjs from 'dayjs'
import type { PositionNo, SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'

/** What the pages are opened with that several places of the home page lead to. */

/** An audit page begins with this month of a shop. */
export function auditOf(shopId: Id | '') {
  const today = dayjs(metadata.getTs())
  const ps = { shopId, startTime: today.startOf('month').format('YYYY/MM/DD'), endTime: today.format('YYYY/MM/DD') }
  return { backParams: JSON.stringify({ ps }) }
}

interface LogWriter {
  id?: Id
  no?: string
  positionNo?: PositionNo | SignedInUser['managerRole']
}

/** The service logs of somebody in a shop, of the day in which a time lies. */
export const logsOf = (reader: SignedInUser, shopId: Id | undefined, writer: LogWriter, time: EpochMs) => ({
  userName_: reader.name,
  defaultOpt_: { shop: [{ id: shopId }], user: [writer] },
  startTime_: +dayjs(time).startOf('day'),
  endTime_: +dayjs(time).endOf('day'),
})

/** What staff are told: head office hears of all shops. */
export const newsOf = ({ no = '', managerRole }: SignedInUser, shopId: Id) =>
  managerRole === 'MERCHANT' ? { userNo: no } : { userNo: no, shopId }
