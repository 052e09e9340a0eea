import type { CustomerSearch } from '../records/customer-lists'
import {
  actionListPage, dailyActions, monthlyVisits, visitDays, type ActionListPage, type DailyActions, type MonthlyVisits, type VisitDays,
} from '../records/dynamics'
import { read } from '../request/calls'
import { list } from '../request/shape'
import type { EpochMs, Id, Paging, Reply } from '../wire'
import { withLists } from './convert'

/** A search for customers, and the period of which their records are sent. */
export interface DynamicsQuery extends CustomerSearch {
  startTime?: EpochMs
  endTime?: EpochMs
  /** Sends only records of these types. */
  typeList?: string[]
}

const sends = withLists
const askDailyActions = read<object, DailyActions[]>('POST /customer/{merchantId}/daily_action', { returns: list(dailyActions), sends })

/** Without a shop there are no to-dos, so an empty `shopIds` sends no request. */
export async function getDailyActions(query: { shopIds?: unknown; [filter: string]: unknown }): Promise<Reply<DailyActions[]>> {
  const hasNoShop = 'shopIds' in query && !query.shopIds
  return hasNoShop ? { code: 'SUCCESS', content: [] } : askDailyActions(query)
}

/** The number of visits of each month. */
export const getMonthlyVisits = read<DynamicsQuery, MonthlyVisits[]>('POST /customer/{merchantId}/monthly_action', {
  returns: list(monthlyVisits), sends,
})
/** The days on which the customers came. */
export const getVisitDays = read<DynamicsQuery, VisitDays[]>('POST /customer/{merchantId}/monthly_action_detail', {
  returns: list(visitDays), sends,
})

export interface ActionListQuery extends Paging {
  customerId: Id
  shopId?: Id
  /** `finished`, `unfinished` and `expired`, joined with commas; missing for all. */
  actionStatusList?: string
  startTs?: EpochMs
  endTs?: EpochMs
  optType: 'list'
}
/** A customer's to-dos, visits, purchases and bookings, earliest first. */
export const getActionList = read<ActionListQuery, ActionListPage>('GET /customer/{merchantId}/action/list', { returns: actionListPage })
