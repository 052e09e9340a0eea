import type { CustomerTarget, KpiTotals } from '../records/kpi'
import { read, write } from '../request/calls'
import { metadata } from '../services'
import type { Id } from '../wire'

interface KpiScope {
  /** Ids, joined with commas. */
  shopIdList: string
  departmentNo: string
  /** Only what one person has earned in a position of hers. */
  positionNo?: string
  userId?: Id
}
/** What this month and today have brought. */
export const getUserKpiTotal = read<KpiScope, KpiTotals>('GET /cashier/{merchantId}/user_kpi/total')
export const getUserKpi = read('GET /report/{merchantId}/user_kpi')
export const getShopKpi = read('GET /report/{merchantId}/shop_kpi')
export const getUserKpiConfig = read('GET /user/{merchantId}/user_kpi_config')
export const getUserKpiDetail = read('GET /user/{merchantId}/user_kpi_detail')
/** This month's targets of those who look after a customer. */
export const getCustomerTargets = read<
  { shopId: Id; departmentNo?: string; year: number; month: number; customerIds: Id },
  CustomerTarget[]
>('GET /user/{merchantId}/user_kpi_detail', { sends: query => ({ ...query, scene: 'APP_QUERY_CUSTOMER' }) })
export const getDailyKpiFlow = read('GET /cashier/{merchantId}/daily_kpi_flow')

const saveKpiConfig = write<object>('POST /user/{merchantId}/user_kpi_config?dataRole=:role', { changes: 'target' })

/** Saves targets, which the server keeps apart by the role of the person who sets them. */
export async function saveUserKpiConfig(config: object) {
  const { managerRole: role = '' } = (await metadata.getUser()) ?? {}
  return saveKpiConfig(config, { role })
}
