/*
 * Carries out a tap on a tile by one of three routes: the scanner, a page of the app, or the
 * learning mini program.
 */
import { openMiniProgram } from '@/core/phone/plugin'
import type { SignedInUser } from '@/core/records/staff'
import { tileOpening } from '@/core/router/openings'
import { message, router } from '@/core/services'
import { setting } from '@/core/settings'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import type { FunctionEntry } from './functions'

export async function openTile({ key }: FunctionEntry, user: SignedInUser, shopId?: Id) {
  if (key === 'scan') return showFailure(import('../scan/act-on-code').then(module => module.scanAndAct(shopId)))
  const opening = tileOpening(key, user, shopId)
  if (opening) return router.push(opening)
  // Reached by any key for which `tileOpening` returns nothing, not just `onlineLearning`.
  if (!openMiniProgram(setting('learningMiniProgramId'), 'pages/startPage/main')) message.error('跳转失败')
}
