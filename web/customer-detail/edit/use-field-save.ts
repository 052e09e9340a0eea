import { updateCustomer } from '@/core/calls/customers'
import type { CustomerChange } from '@/core/records/customer-lists'
import { message } from '@/core/services'
import { useCustomerChange } from '../overview/use-customer-change'

/**
 * Returns functions that save changes of a customer: `save` for fields of the record, `send` for any other request. Both return whether the
 * change was saved, and show a message: an error or, unless the user has left the editor, a confirmation.
 */
export function useFieldSave(customer: Parameters<typeof useCustomerChange>[0]) {
  const { send: sendChange, isStillThere } = useCustomerChange(customer)

  async function send(change: Parameters<typeof sendChange>[0]) {
    const isSaved = await sendChange(change)
    if (isSaved && isStillThere()) message.showToast({ title: '保存成功', icon: 'success' })
    return isSaved
  }

  return { send, save: (fields: Omit<CustomerChange, 'customerIds'>) => send(customerIds => updateCustomer({ ...fields, customerIds })) }
}
