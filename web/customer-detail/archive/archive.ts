import { getCustomerProfile } from '@/core/calls/customers'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { CustomerDetail } from '@/core/records/customer'
import type { ProfileItem, ProfileSet } from '@/core/records/profile'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import { readNames } from './attributes'

/** The forms that her shop and department use for their customers' files. */
async function readForms({ shopId, departmentNo }: CustomerDetail) {
  const departments = shopId && departmentNo ? { [shopId]: [departmentNo] } : {}
  const scoped = await metadata.get(['profileSet'], { shops: [], departments })
  return pickSchemeItems('profileSet', shopId && departmentNo ? scoped : { defaultScheme: scoped.defaultScheme })
}

async function readSets(customer: CustomerDetail): Promise<ProfileSet[]> {
  const forms = await readForms(customer)
  if (!forms.length) return []
  const profileSetIdList = forms.map(({ id }) => id).join()
  return contentOf(await getCustomerProfile({ customerId: customer.id, profileSetIdList })) ?? []
}

/** All that the salon has written down of a customer. */
export async function readArchive(customer: CustomerDetail) {
  const [sets, names] = await Promise.all([readSets(customer), readNames(customer)])
  return { sets, names }
}

export const isFilled = ({ itemList }: ProfileSet) => !!itemList?.some(({ id }) => id)

/** Nothing to be answered, or something that is worth showing without an answer. */
const always = ['CUSTOMER_ATTRIBUTE', 'ATTRIBUTE', 'EXAMPLE_IMG']

/** What of a form is shown: all of it while nobody has filled it in, then what was answered. */
export function shownItems(set: ProfileSet): ProfileItem[] {
  const items = set.itemList ?? []
  return isFilled(set) ? items.filter(({ type, content }) => always.includes(type) || content) : items
}
