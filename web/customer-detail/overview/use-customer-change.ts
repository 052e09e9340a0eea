import { updateCustomer } from '@/core/calls/customers'
import type { CustomerDetail } from '@/core/records/customer'
import type { CustomerChange } from '@/core/records/customer-lists'
import type { Id, Reply } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
import { untilReplaced } from '../until-replaced'

/** Saves changes to a customer. The loading indicator stays until the page shows the new data. */
export function useCustomerChange(customer: () => Partial<CustomerDetail>) {
  const { save: send } = useSave(
    (change: (customerIds: Id[]) => Promise<Reply>) => whileLoading(change([customer().id!])),
    () => whileLoading(untilReplaced(customer)),
  )
  return {
    send,
    save: (fields: Omit<CustomerChange, 'customerIds'>) => send(customerIds => updateCustomer({ ...fields, customerIds })),
  }
}
