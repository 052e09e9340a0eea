import type { CustomerDetail } from '@/core/records/customer'
import { metadata } from '@/core/services'
import { readScheme } from '@/salon/shop-config/read-scheme'

export async function loadCustomerScheme({ shopId, departmentNo }: Partial<CustomerDetail>) {
  const [{ tag = [], classify = [] }, types] = await Promise.all([
    metadata.get(['tag', 'classify']),
    readScheme(['tagType', 'classifyType'], shopId, departmentNo ? [departmentNo] : []),
  ])
  return { tag, classify, ...types }
}
