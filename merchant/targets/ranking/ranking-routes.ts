import type { getOwnRank, getRanking } from '@/core/calls/kpi'
import type { RankingConfig } from '@/core/records/kpi'
import { type Routes, type StaffCall, withPermission } from '../../api'
import { ok, page, Refusal } from '../../replies'
import { listOf } from '../../scope'
import { seesShop } from '../../sign-in/roles'
import { kpiCodes } from '../measure'
import { rankEmployees, type RankingScope } from './ranking'

function seesAllShops({ salon, role }: Pick<StaffCall, 'salon' | 'role'>) {
  const config = salon.metadata.models.userRankingConfig as RankingConfig
  const isAllowed = role === 'FIRST' || role === 'SECOND' ? config.enableUserCheck : config.enableManageCheck
  return config.enableAllRanking === 'Y' && (role === 'MERCHANT' || isAllowed === 'Y')
}

/**
 * Returns the period, KPI, shops, departments and positions that a ranking includes. Without selected shops, the ranking includes all shops
 * that the user may see.
 */
function parseScope(call: Pick<StaffCall, 'salon' | 'role' | 'me'>, query: Record<string, string | undefined>): RankingScope {
  const { salon, me } = call
  const [from, until] = [Number(query.startTime), Number(query.endTime) + 1]
  const kpiType = kpiCodes.find(code => code === query.kpiType)
  if (!kpiType || !(from > 0 && until > from)) throw new Refusal('INVALID_PARAMS', '请选择业绩类型和日期')
  const requested = listOf(query.shopIds)
  const visible = salon.shops.map(({ id }) => id).filter(id => seesShop(me, id) || (me.shopId && seesAllShops(call)))
  const shopIds = (requested.length ? visible.filter(id => requested.includes(String(id))) : visible).map(String)
  if (!shopIds.length) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
  return { from, until, kpiType, shopIds, departmentNos: listOf(query.departmentNos), positionNos: listOf(query.positionNos) }
}

export const rankingRoutes: Routes = withPermission('openRankings', ({ forStaff }) => {
  forStaff<typeof getRanking>('GET /report/{merchantId}/user_ranking', ({ query, ...call }) =>
    page(rankEmployees(call.salon, parseScope(call, query)), query),
  )

  forStaff<typeof getOwnRank>('GET /report/{merchantId}/user_ranking_detail', ({ query, ...call }) => {
    const ranking = rankEmployees(call.salon, parseScope(call, query))
    const place = ranking.findIndex(
      ({ userId, positionNo }) => userId === call.me.id && (!query.currentPosition || positionNo === query.currentPosition),
    )
    return ok(place < 0 ? {} : { ...ranking[place]!, rank: String(place + 1) })
  })
})
