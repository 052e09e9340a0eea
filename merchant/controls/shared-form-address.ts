import type { Backend } from '../backend'
import { demoPeople, lanxin } from '../demo/people'
import { firstOf } from '../salon/table'

const customerMobile = '13900000011'

/**
 * Shares a form with the demo customer, and returns the path of the page with the form. With `isExample`, the form belongs to no customer,
 * and can be opened but not saved.
 */
export function createSharedFormAddress({ salons, accounts, sharedForms }: Backend, formId: number, isExample: boolean) {
  const salon = salons.get(lanxin)!
  const customer = firstOf(salon.customers.where(({ mobile }) => mobile === customerMobile))
  const beautician = demoPeople.find(({ title }) => title === 'Beautician')!
  const {
    staff: { id, name },
  } = accounts.find(beautician.mobile).posts[0]
  const code = sharedForms.share({ salon, formId, customerId: isExample ? undefined : customer.id, createUser: { id, name } })
  return `/#/pagesC/profile/index?scene=profile_${code}`
}
