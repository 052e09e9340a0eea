import { isRecord } from '@/core/json'
import { db } from '@/core/services'

/** The stored options are shared by all users of the phone. */
const storageKey = 'qyr_showDayStatementSetting'

export const statementOptions = [
  {
    key: 'isZeroVisible',
    label: '隐藏业绩或交易金额为0的单据',
    tip: '勾选后,业绩或交易为0的单据信息将不会出现在日结单中',
    needsStaff: false,
  },
  {
    key: 'isToLocalShopVisible',
    label: '隐藏到本店帮忙的员工及数据',
    needsStaff: true,
    tip: '勾选后,日结单中不显示来本店帮忙的员工及其数据（汇总数据不受影响）',
  },
  {
    key: 'isToOtherShopVisible',
    label: '隐藏到他店帮忙的员工的数据',
    tip: '勾选后,去他店帮忙的员工产生的数据将不会显示',
    needsStaff: true,
  },
] as const

/** What the statement hides. The server's names are misleading: with `isZeroVisible: true`, bills of 0 yuan are hidden. */
export type StatementOptions = Record<(typeof statementOptions)[number]['key'], boolean>

export function readOptions(): StatementOptions {
  const stored = db.getItem(storageKey)
  const isOn = (key: keyof StatementOptions) => isRecord(stored) && stored[key] === true
  return {
    isZeroVisible: isOn('isZeroVisible'),
    isToLocalShopVisible: isOn('isToLocalShopVisible'),
    isToOtherShopVisible: isOn('isToOtherShopVisible'),
  }
}

export const storeOptions = (options: StatementOptions) => db.setItem(storageKey, options, 0)

export const withoutStaffOptions = (options: StatementOptions): StatementOptions => ({
  ...options,
  isToLocalShopVisible: false,
  isToOtherShopVisible: false,
})
