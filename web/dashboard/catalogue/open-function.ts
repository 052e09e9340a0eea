import { openMiniProgram } from '@/core/phone/plugin'
import type { SignedInUser } from '@/core/records/staff'
import { message, metadata, router } from '@/core/services'
import { setting } from '@/core/settings'
import type { Id } from '@/core/wire'
import { auditOf, logsOf, newsOf } from '../openings'
import type { FunctionEntry } from './functions'

/** The page behind a function: for some it depends on what she works as. */
export function pageOf({ key, name }: FunctionEntry, { managerRole: role, groupNo }: SignedInUser): FunctionEntry['name'] {
  if (key === 'attendance') return role === 'FIRST' || role === 'SECOND' ? 'attendanceNote' : name
  // Who leads nobody has only her own logs to write.
  if (key === 'serviceLog') return role === 'SECOND' || (role === 'FIRST' && !groupNo) ? 'logFill' : name
  if (key === 'beautician') return role === 'SECOND' ? 'beauticianPhase' : 'jurisdictionPhase'
  return name
}

/** Whether the app has what the function opens. */
export const isThere = (entry: FunctionEntry, user: SignedInUser) =>
  entry.isMiniProgram ? !!setting('learningMiniProgramId') : router.hasPage(pageOf(entry, user))

/** What its page opens at once, for functions that lead into the middle of one. */
const opens: Record<string, string> = { searchCustomer: 'openSearch', addCustomer: 'openAdd', addReport: 'openAddReport' }

/** What a function's page is opened with. */
export function paramsOf(entry: FunctionEntry, user: SignedInUser, shopId: Id): Record<string, unknown> {
  const { id, no = '', managerRole } = user
  const usual = { shopId, userNo: no }
  switch (pageOf(entry, user)) {
    case 'beauticianPhase':
    case 'jurisdictionPhase':
      return { ...user }
    case 'pushMore':
      return newsOf(user, shopId)
    case 'logFill':
      return logsOf(user, user.shopId, { id, no, positionNo: managerRole }, metadata.getTs())
    case 'auditLog':
      return { ...usual, openAuditLog: true, ...auditOf(shopId) }
    default:
      return { ...usual, ...(opens[entry.key] && { [opens[entry.key]!]: true }) }
  }
}

/** Opens what a tile stands for. */
export async function openFunction(entry: FunctionEntry, user: SignedInUser, shopId: Id) {
  const name = pageOf(entry, user)
  if (router.hasPage(name)) return router.push({ name, params: paramsOf(entry, user, shopId) })
  if (!openMiniProgram(setting('learningMiniProgramId'), 'pages/startPage/main')) message.showToast({ title: '跳转失败' })
}
