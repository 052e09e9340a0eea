import type { getStatement } from '@/targets/calls/statement'
import { parseIds, type Routes, type StaffCall } from '../../api'
import { ok, Refusal } from '../../replies'
import { countedStaff, countedWork, workOf } from '../counted-work'
import type { Credited } from '../../salon/figures'
import { listOf } from '../../scope'
import { seesShop } from '../../sign-in/roles'
import { createStatement } from './statement'

/**
 * Returns the employees whose work a statement counts. If the request names employees with positions, returns those that the user may see,
 * and `isChosen` is `true`. If it names none, the statement counts the same work as the figures on the user's home page. The same applies
 * if advisers and beauticians request only themselves, unless `isOwnWork` is "Y".
 */
function selectWork(
  { salon, me, role }: Pick<StaffCall, 'salon' | 'me' | 'role'>,
  { positionUserList, isOwnWork }: Partial<Record<string, string>>,
): Credited & { isChosen: boolean } {
  const requested = listOf(positionUserList).flatMap(entry => {
    const [positionNo, userId] = entry.split('_')
    const staff = salon.staff.get(Number(userId))
    return staff ? { staff, positionNo: staff.levels.find(level => level.positionNo === positionNo)?.positionNo } : []
  })
  const visible = countedStaff(salon, me, role)
  if (!requested.length || (isOwnWork !== 'Y' && visible && requested.every(({ staff }) => staff === me)))
    return { ...countedWork(salon, me, role), isChosen: false }
  const chosen = requested.filter(({ staff }) => !visible || visible.includes(staff.id))
  return { ...workOf(...chosen), isChosen: true }
}

export const statementRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getStatement>('GET /cashier/{merchantId}/daily_kpi_flow', ({ query, ...call }) => {
    const [from, until] = [Number(query.startTs), Number(query.endTs) + 1]
    if (!(from > 0 && until > from)) throw new Refusal('INVALID_PARAMS', '请选择日期')
    const shopIds = [...new Set(parseIds(query.shopIdList))].filter(id => seesShop(call.me, id))
    if (!shopIds.length) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
    const { isChosen, ...work } = selectWork(call, query)
    return ok([
      createStatement(call.salon, {
        from,
        until,
        shopIds,
        departmentNo: query.departmentNo || undefined,
        ...work,
        hidesEmptyBills: query.isZeroVisible === 'Y',
        hidesHelpers: query.isToLocalShopVisible === 'Y',
        includesOtherShops: isChosen && query.isToOtherShopVisible !== 'Y',
      }),
    ])
  })
}
