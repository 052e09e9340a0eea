import type { Customer } from '@/core/records/customer'
import { router } from '@/core/services'

/** Opens a customer's page. Answers whether something was changed there: what is listed about her may be another now. */
export async function openCustomer(customerMessage: Partial<Customer> & Pick<Customer, 'id'>): Promise<boolean> {
  const news = await router.ask('memberDetail', { customerMessage })
  return !!news && Object.keys(news).length > 0
}
