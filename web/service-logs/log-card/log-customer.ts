import type { Customer } from '@/core/records/customer'
import type { ServiceLog } from '@/core/records/service-log'

/** Returns the customer of a log. Some responses contain the customer's fields in the log itself, others in `customer`. */
export function customerOf(log: ServiceLog & Partial<Customer>): Customer {
  const { customer, customerId, customerShopId, stage, classifyCode, classifySubCode, classifyThdCode } = log
  return {
    stage,
    classifyCode,
    classifySubCode,
    classifyThdCode,
    shopId: customerShopId,
    ...customer,
    id: customerId,
    name: customer?.name ?? log.name ?? '',
    avatar: log.avatar ?? customer?.avatar,
  }
}
