import type { Customer } from '@/core/records/customer'
import { message, router } from '@/core/services'

/** Opens a customer's page. Answers whether something was changed there: what is listed about her may be another now. */
export async function openCustomer(customerMessage: Partial<Customer> & Pick<Customer, 'id'>): Promise<boolean> {
  if (!customerMessage.id) {
    message.showToast({ title: '用户id不存在！' })
    return false
  }
  const news = await router.ask('memberDetail', { customerMessage })
  return !!news && Object.keys(news).length > 0
}
