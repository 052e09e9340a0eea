import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Staff } from '../salon/records'
import { minute } from '../salon/time'
import { seesShop } from '../sign-in/roles'

/**
 * Time for which a check-in code is valid. The screen at the entrance shows a new code every few minutes, so that a photo of a code
 * can't be used later.
 */
const codeLife = 10 * minute

export const createEntranceCode = (shopId: Id, now: EpochMs) => `attend@${shopId}@${now}`

export function refuseInvalidCode({ shopId, checkTime }: { shopId?: unknown; checkTime?: unknown }, me: Staff, now: EpochMs) {
  const age = now - Number(checkTime)
  if (!(age > -minute && age < codeLife)) throw new Refusal('CODE_EXPIRED', '考勤码已过期，请重新扫码')
  if (!seesShop(me, Number(shopId))) throw new Refusal('OTHER_SHOP', '请扫描所属门店的考勤码')
}
