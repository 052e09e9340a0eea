import type { Customer } from '@/core/records/customer'
import type { ServiceLog } from '@/core/records/service-log'

/**
 * Returns the customer of a log. Some responses contain the customer in `customer`. Others only contain a few of the customer's fields,
 * such as name and stage, in the log itself; the result then lacks all others, such as the mobile number.
 */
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
