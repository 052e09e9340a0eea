import { openMiniProgram } from '@/core/phone/plugin'
import type { SignedInUser } from '@/core/records/staff'
import { tileOpening } from '@/core/router/openings'
import { message, router } from '@/core/services'
import { setting } from '@/core/settings'
import type { Id } from '@/core/wire'
import type { FunctionEntry } from './functions'

/** Whether the page or mini program behind a tile exists. */
export const isThere = ({ key, isMiniProgram }: FunctionEntry, user: SignedInUser) =>
  isMiniProgram ? !!setting('learningMiniProgramId') : !!tileOpening(key, user)

/** Opens the page or mini program behind a tile. */
export async function openFunction({ key }: FunctionEntry, user: SignedInUser, shopId?: Id) {
  const opening = tileOpening(key, user, shopId)
  if (opening) return router.push(opening)
  if (!openMiniProgram(setting('learningMiniProgramId'), 'pages/startPage/main')) message.showToast({ title: '跳转失败' })
}
