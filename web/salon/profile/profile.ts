import { getCustomerProfile } from '@/core/calls/customers'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { CustomerDetail } from '@/core/records/customer'
import type { ProfileItem, ProfileSet } from '@/core/records/profile'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import { loadAttributeNames } from './attributes'

/** Loads the forms that the customer's department uses; the merchant's default forms if the customer has no department. */
async function loadForms({ shopId, departmentNo }: CustomerDetail) {
  const departments = shopId && departmentNo ? { [shopId]: [departmentNo] } : {}
  const scoped = await metadata.getOrReject(['profileSet'], { shops: [], departments })
  return pickSchemeItems('profileSet', shopId && departmentNo ? scoped : { defaultScheme: scoped.defaultScheme })
}

async function loadFormsWithAnswers(customer: CustomerDetail): Promise<ProfileSet[]> {
  const forms = await loadForms(customer)
  if (!forms.length) return []
  const profileSetIdList = forms.map(({ id }) => id).join()
  return contentOf(await getCustomerProfile({ customerId: customer.id, profileSetIdList })) ?? []
}

export async function loadProfile(customer: CustomerDetail) {
  const [sets, names] = await Promise.all([loadFormsWithAnswers(customer), loadAttributeNames(customer)])
  return { sets, names }
}

/** Whether a form has been filled in. Its items only have an id after that. */
export const isFilled = ({ itemList }: ProfileSet) => !!itemList?.some(({ id }) => id)

const typesWithoutAnswer = ['CUSTOMER_ATTRIBUTE', 'ATTRIBUTE', 'EXAMPLE_IMG']

export function itemsToShow(set: ProfileSet): ProfileItem[] {
  const items = set.itemList ?? []
  return isFilled(set) ? items.filter(({ type, content }) => typesWithoutAnswer.includes(type) || content) : items
}
