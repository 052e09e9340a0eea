import type { CodedRecord } from '@/core/records/config'
import type { CustomerDetail } from '@/core/records/customer'
import { metadata } from '@/core/services'
import { ownScheme, readScheme } from '@/salon/member-state/read-scheme'

interface CustomerScheme {
  tagType?: CodedRecord[]
  classifyType?: CodedRecord[]
}

/** The kinds of tags and classes that her shop and department use, with all tags and classes there are. */
export async function readCustomerScheme({ shopId, departmentNo }: Partial<CustomerDetail>) {
  const [{ tag = [], classify = [] }, scheme] = await Promise.all([
    metadata.get(['tag', 'classify']),
    readScheme(['tagType', 'classifyType'], { [shopId ?? -1]: departmentNo ? [departmentNo] : [] }),
  ])
  const { tagType = [], classifyType = [] } = ownScheme(scheme) as CustomerScheme
  return { tag, classify, tagType, classifyType }
}
