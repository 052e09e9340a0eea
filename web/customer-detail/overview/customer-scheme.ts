import type { CustomerDetail } from '@/core/records/customer'
import { metadata } from '@/core/services'
import { readScheme } from '@/salon/shop-config/read-scheme'

/**
 * Loads the tags and classes for a customer's record: all tags and classes of the merchant, but only those tag types and class types that
 * the customer's shop and department use.
 */
export async function loadCustomerScheme({ shopId, departmentNo }: Partial<CustomerDetail>) {
  const [{ tag = [], classify = [] }, types] = await Promise.all([
    metadata.get(['tag', 'classify']),
    readScheme(['tagType', 'classifyType'], shopId, departmentNo ? [departmentNo] : []),
  ])
  return { tag, classify, ...types }
}
