import type { CodedRecord } from '@/core/records/config'
import type { CustomerDetail } from '@/core/records/customer'
import { metadata } from '@/core/services'
import { departmentsOfShop, ownScheme, readScheme } from '@/salon/shop-config/read-scheme'

interface CustomerScheme {
  tagType?: CodedRecord[]
  classifyType?: CodedRecord[]
}

/** Loads the types of tags and classes that the customer's shop and department use, and all tags and classes. */
export async function loadCustomerScheme({ shopId, departmentNo }: Partial<CustomerDetail>) {
  const [{ tag = [], classify = [] }, scheme] = await Promise.all([
    metadata.get(['tag', 'classify']),
    readScheme(['tagType', 'classifyType'], departmentsOfShop(shopId, departmentNo ? [departmentNo] : [])),
  ])
  const { tagType = [], classifyType = [] } = ownScheme(scheme) as CustomerScheme
  return { tag, classify, tagType, classifyType }
}
