import type { PropertyChange } from '@/core/records/history'

const names: Record<string, string> = {
  SERVICE: '消耗',
  PURCHASE: '购买',
  IN: '换入',
  OUT: '换出',
  EDIT: '修改',
  INIT: '期初导入',
  CARD_PURCHASE: '开卡赠送',
  CARD_RECHARGE: '充值赠送',
  MALL_PURCHASE: '商城购买',
  MALL_BONUS: '商城赠送',
  PRESENT: '邀客赠送',
  BUY_PRESENT: '邀客购买',
  TRANSFER_IN: '转入',
  TRANSFER_OUT: '转出',
  DELETE_CUSTOMER: '设为无效客',
  RESUME_CUSTOMER: '恢复无效客',
  GRADE_RIGHTS: '权益赠送',
  GRADE_RIGHTS_CHANGE: '权益升降级',
  USE: '领取',
  DEPOSIT: '寄存',
}

/** Changes that have another name for stored products than for courses, with the key of this name in `names`. */
const depositTypes: Record<string, string> = {
  SERVICE: 'USE',
  PURCHASE: 'DEPOSIT',
  CARD_PURCHASE: 'DEPOSIT',
  CARD_RECHARGE: 'DEPOSIT',
}

export interface ChangeText {
  name: string
  /** Added or used number, with its sign: "+10". */
  change: string
  isLess: boolean
  /** Remaining number after the change: "余8次". */
  left: string
}

/** Returns texts that describe a change of a course or, if `isDeposit` is set, of a product that the shop stores for the customer. */
export function describeChange(entry: PropertyChange, isDeposit: boolean): ChangeText {
  const { type, mode } = entry
  const isUnlimited = entry.isUnLimitTimes === 'Y'
  const known = isDeposit ? entry.depositTimes : entry.times
  const times = known ?? 0
  const after = (isDeposit ? entry.depositTimesAfter : entry.timesAfter) ?? '--'
  /**
   * Whether the customer was marked as invalid, which removes all uses. The server sends the number of removed uses without a minus sign.
   */
  const isInvalidated = !isDeposit && type === 'DELETE_CUSTOMER'

  const name = names[(isDeposit && depositTypes[type]) || type] ?? ''
  const sign = times < 0 ? '' : isInvalidated ? (isUnlimited ? '-' : '') : '+'
  return {
    name: mode === 'ROLLBACK' ? '撤单' : name,
    change: isUnlimited && times >= 0 ? `${sign}不限次` : known === undefined ? '--' : `${sign}${known}`,
    isLess: times < 0 || isInvalidated,
    left: isUnlimited && !isInvalidated ? '不限次' : `余${after}次`,
  }
}
