/*
 * Checks the texts of `describeChange` against two tables, one for courses and one for stored
 * products. Each expected text joins the name, the change and the remaining number, with "!" after
 * the change if `isLess` is set.
 */
import { expect, test } from 'vitest'
import type { PropertyChange } from '@/core/records/history'
import { describeChange } from './changes'

const course: [PropertyChange, string][] = [
  [{ type: 'SERVICE', times: -1, timesAfter: 5 }, '消耗 -1! 余5次'],
  [{ type: 'PURCHASE', times: 10, timesAfter: 10 }, '购买 +10 余10次'],
  [{ type: 'SERVICE', mode: 'ROLLBACK', times: 1, timesAfter: 6 }, '撤单 +1 余6次'],
  [{ type: 'PURCHASE', times: 0, isUnLimitTimes: 'Y' }, '购买 +不限次 不限次'],
  [{ type: 'SERVICE', times: -1, isUnLimitTimes: 'Y' }, '消耗 -1! 不限次'],
  [{ type: 'DELETE_CUSTOMER', times: 3, timesAfter: 0 }, '设为无效客 3! 余0次'],
  [{ type: 'DELETE_CUSTOMER', times: 0, timesAfter: 0, isUnLimitTimes: 'Y' }, '设为无效客 -不限次! 余0次'],
  [{ type: 'NEW_KIND', times: 1, timesAfter: 1 }, ' +1 余1次'],
]
/**
 * In the first row, `times` 9 must be ignored: the number comes from `depositTimes` 3, and
 * PURCHASE reads 寄存 instead of 购买.
 */
const deposit: [PropertyChange, string][] = [
  [{ type: 'PURCHASE', depositTimes: 3, depositTimesAfter: 3, times: 9, timesAfter: 9 }, '寄存 +3 余3次'],
  [{ type: 'SERVICE', depositTimes: -2, depositTimesAfter: 1 }, '领取 -2! 余1次'],
  [{ type: 'DELETE_CUSTOMER', depositTimes: -1, depositTimesAfter: 0 }, '设为无效客 -1! 余0次'],
]

test.each([...course.map(each => [...each, false] as const), ...deposit.map(each => [...each, true] as const)])(
  '%o reads "%s"',
  (entry, text, isDeposit) => {
    const { name, change, isLess, left } = describeChange(entry, isDeposit)
    expect(`${name} ${change}${isLess ? '!' : ''} ${left}`).toBe(text)
  },
)
