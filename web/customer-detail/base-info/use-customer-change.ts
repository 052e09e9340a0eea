import { updateCustomer } from '@/core/calls/customers'
import type { CustomerChange } from '@/core/records/customer-lists'
import type { Id, Reply } from '@/core/wire'
import { useSave } from '@/kit/cures/use-save'
import { whileLoading } from '@/kit/cures/while-loading'

/** Changes one customer; `changed` reads her anew before the change counts as done. */
export function useCustomerChange(idOf: () => Id, changed: () => unknown) {
  const { save: send } = useSave((change: (customerIds: Id[]) => Promise<Reply>) => whileLoading(change([idOf()])), changed)
  return {
    send,
    save: (fields: Omit<CustomerChange, 'customerIds'>) => send(customerIds => updateCustomer({ ...fields, customerIds })),
  }
}
