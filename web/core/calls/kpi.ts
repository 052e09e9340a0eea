import { customerTarget, type CustomerTarget } from '../records/kpi'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import { metadata } from '../services'
import type { Id } from '../wire'

/** This month's targets for a customer, by employee. */
export const getCustomerTargets = read<
  { shopId: Id; departmentNo?: string; year: number; month: number; customerIds: Id },
  CustomerTarget[]
>('GET /user/{merchantId}/user_kpi_detail', {
  arrives: list(customerTarget),
  sends: query => ({ ...query, scene: 'APP_QUERY_CUSTOMER' }),
})

const saveKpiConfig = write<object>('POST /user/{merchantId}/user_kpi_config?dataRole=:role', { changes: 'target' })

/** Saves targets. The server keeps those set by different roles separately. */
export async function saveUserKpiConfig(config: object) {
  const { managerRole: role = '' } = (await metadata.getUser()) ?? {}
  return saveKpiConfig(config, { role })
}
