import type { CustomerSearch } from '@/core/records/customer-lists'
import {
  actionListPage,
  dailyActions,
  monthlyVisits,
  visitDays,
  type ActionListPage,
  type DailyActions,
  type MonthlyVisits,
  type VisitDays,
} from '@/core/records/dynamics'
import { read } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { CommaSeparated, EpochMs, Id, Paging, Reply } from '@/core/wire'
import { withLists } from '@/core/calls/convert'

export interface DynamicsQuery extends CustomerSearch {
  startTime?: EpochMs
  endTime?: EpochMs
  typeList?: string[]
}

const sends = withLists
const askDailyActions = read<object, DailyActions[]>('POST /customer/{merchantId}/daily_action', { returns: list(dailyActions), sends })

/** Loads the to-dos, visits, purchases and bookings of customers. Returns an empty list if `shopIds` is 0 or an empty text. */
export async function getDailyActions(query: { shopIds?: unknown; [filter: string]: unknown }): Promise<Reply<DailyActions[]>> {
  const hasNoShop = query.shopIds !== undefined && !query.shopIds
  return hasNoShop ? { code: 'SUCCESS', content: [] } : askDailyActions(query)
}

export const getMonthlyVisits = read<DynamicsQuery, MonthlyVisits[]>('POST /customer/{merchantId}/monthly_action', {
  returns: list(monthlyVisits),
  sends,
})
export const getVisitDays = read<DynamicsQuery, VisitDays[]>('POST /customer/{merchantId}/monthly_action_detail', {
  returns: list(visitDays),
  sends,
})

export interface ActionListQuery extends Paging {
  customerId: Id
  shopId?: Id
  /** Loads only records in these states, such as "finished,expired". By default, loads all records. */
  actionStatusList?: CommaSeparated
  startTs?: EpochMs
  endTs?: EpochMs
  optType: 'list'
}
export const getActionList = read<ActionListQuery, ActionListPage>('GET /customer/{merchantId}/action/list', { returns: actionListPage })
