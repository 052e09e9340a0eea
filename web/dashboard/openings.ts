import { dayEnd, dayStart, formatTime, periodOf } from '@/core/format/dates'
import type { SignedInUser } from '@/core/records/staff'
import type { PageName, ParamsOf } from '@/core/router/pages'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'

/** An audit page begins with this month of a shop. */
export function auditOf(shopId: Id | '') {
  const now = metadata.getTs()
  const ps = { shopId, startTime: formatTime(periodOf('month', now).start, 'YYYY/MM/DD'), endTime: formatTime(now, 'YYYY/MM/DD') }
  return { backParams: JSON.stringify({ ps }) }
}

interface LogWriter {
  id?: Id
  no?: string
  positionNo?: SignedInUser['managerRole']
}

/** The service logs of somebody in a shop, of the day in which a time lies. */
export const logsOf = (reader: SignedInUser, shopId: Id | undefined, writer: LogWriter, time: EpochMs) => ({
  userName_: reader.name,
  defaultOpt_: { shop: [{ id: shopId }], user: [writer] },
  startTime_: dayStart(time),
  endTime_: dayEnd(time),
})

/** What staff are told: head office hears of all shops. */
export const newsOf = ({ no = '', managerRole }: SignedInUser, shopId: Id) =>
  managerRole === 'MERCHANT' ? { userNo: no } : { userNo: no, shopId }

type Opens<Name extends PageName> = (user: SignedInUser, shopId: Id, key: string) => ParamsOf<Name>

const usual = ({ no = '' }: SignedInUser, shopId: Id) => ({ shopId, userNo: no })
const herself = (user: SignedInUser) => ({ ...user })

/** What each page behind a function is opened with: where a page declares something else, this doesn't compile. */
export const openings = {
  appointment: () => ({}),
  attendanceRoster: usual,
  attendanceNote: usual,
  pushMore: newsOf,
  todoMore: usual,
  targetIndex: usual,
  approve: usual,
  auditLog: (user, shopId) => ({ ...usual(user, shopId), openAuditLog: true, ...auditOf(shopId) }),
  conversationAI: usual,
  sixKpi: usual,
  serviceLog: usual,
  logFill: user => logsOf(user, user.shopId, { id: user.id, no: user.no, positionNo: user.managerRole }, metadata.getTs()),
  report: (user, shopId, key) => ({ ...usual(user, shopId), openAddReport: key === 'addReport' }),
  memberSchema: (_, __, key) => ({ openSearch: key === 'searchCustomer', openAdd: key === 'addCustomer' }),
  memberComment: usual,
  ranked: usual,
  profit: usual,
  invitation: usual,
  beauticianPhase: herself,
  jurisdictionPhase: herself,
  adviserPhase: usual,
  shopOwnerPlan: usual,
  shopOwnerPhase: usual,
} satisfies { [Name in PageName]?: Opens<Name> }

export type FunctionPage = keyof typeof openings
