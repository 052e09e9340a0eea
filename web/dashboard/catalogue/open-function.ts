import { openMiniProgram } from '@/core/phone/plugin'
import type { SignedInUser } from '@/core/records/staff'
import { message, router } from '@/core/services'
import { setting } from '@/core/settings'
import type { Id } from '@/core/wire'
import { openings } from '../openings'
import type { FunctionEntry } from './functions'

/** The page behind a function: for some it depends on what she works as. */
export function pageOf({ key, name }: FunctionEntry, { managerRole: role, groupNo }: SignedInUser) {
  if (key === 'attendance') return role === 'FIRST' || role === 'SECOND' ? 'attendanceNote' : name
  // Who leads nobody has only her own logs to write.
  if (key === 'serviceLog') return role === 'SECOND' || (role === 'FIRST' && !groupNo) ? 'logFill' : name
  if (key === 'beautician') return role === 'SECOND' ? 'beauticianPhase' : 'jurisdictionPhase'
  return name
}

/** Whether the app has what the function opens. */
export const isThere = (entry: FunctionEntry, user: SignedInUser) =>
  entry.isMiniProgram ? !!setting('learningMiniProgramId') : router.hasPage(pageOf(entry, user))

/** Opens what a tile stands for. */
export async function openFunction(entry: FunctionEntry, user: SignedInUser, shopId: Id) {
  const name = pageOf(entry, user)
  if (name) return router.push({ name, params: openings[name](user, shopId, entry.key) })
  if (!openMiniProgram(setting('learningMiniProgramId'), 'pages/startPage/main')) message.showToast({ title: '跳转失败' })
}
