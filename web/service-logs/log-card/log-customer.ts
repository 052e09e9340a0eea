import type { Customer } from '@/core/records/customer'
import type { ServiceLog } from '@/core/records/service-log'

/** Whose log it is. Some lists have her beside what was written, others apart, and her picture may be in either place. */
export function customerOf(log: ServiceLog & Partial<Customer>): Customer {
  const { customer, customerId, customerShopId, stage, classifyCode, classifySubCode, classifyThdCode } = log
  return {
    stage, classifyCode, classifySubCode, classifyThdCode,
    shopId: customerShopId,
    ...customer,
    id: customerId,
    name: customer?.name ?? log.name ?? '',
    avatar: log.avatar ?? customer?.avatar,
  }
}
