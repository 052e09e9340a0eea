import type { getStatement } from '@/targets/calls/statement'
import type { Id } from '@/core/wire'
import { parseIds, type Routes, type StaffCall } from '../../api'
import { ok, Refusal } from '../../replies'
import { countedStaff } from '../kpi-routes'
import { listOf } from '../../scope'
import { seesShop } from '../../sign-in/roles'
import { createStatement } from './statement'

/**
 * Returns the employees whose work is counted, or `undefined` for all. If advisers request their own figures, they get those of
 * their group, as on the home page.
 */
function selectStaff({ salon, me, role }: Pick<StaffCall, 'salon' | 'me' | 'role'>, positionUserList?: string): Id[] | undefined {
  const requested = listOf(positionUserList)
    .map(entry => Number(entry.split('_').at(-1)))
    .filter(id => id > 0)
  const visible = countedStaff(salon, me, role)
  if (!visible) return requested.length ? requested : undefined
  return !requested.length || requested.join() === String(me.id) ? visible : requested.filter(id => visible.includes(id))
}

export const statementRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getStatement>('GET /cashier/{merchantId}/daily_kpi_flow', ({ query, ...call }) => {
    const [from, until] = [Number(query.startTs), Number(query.endTs) + 1]
    if (!(from > 0 && until > from)) throw new Refusal('INVALID_PARAMS', '请选择日期')
    const shopIds = [...new Set(parseIds(query.shopIdList))].filter(id => seesShop(call.me, id))
    if (!shopIds.length) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
    return ok([
      createStatement(call.salon, {
        from,
        until,
        shopIds,
        departmentNo: query.departmentNo || undefined,
        userIds: selectStaff(call, query.positionUserList),
        hidesEmptyBills: query.isZeroVisible === 'Y',
        hidesHelpers: query.isToLocalShopVisible === 'Y',
      }),
    ])
  })
}
