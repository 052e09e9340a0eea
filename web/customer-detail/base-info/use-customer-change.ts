import { updateCustomer } from '@/core/calls/customers'
import type { CustomerChange } from '@/core/records/customer-lists'
import type { Id, Reply } from '@/core/wire'
import { useSave } from '@/kit/cures/use-save'
import { whileLoading } from '@/kit/cures/while-loading'

/** Changes one customer; `changed` reads her anew before the change counts as done, so that nobody sees the old value again. */
export function useCustomerChange(idOf: () => Id, changed: () => unknown) {
  async function sent(change: (customerIds: Id[]) => Promise<Reply>) {
    const reply = await change([idOf()])
    if (reply.code === 'SUCCESS') await changed()
    return reply
  }
  const { save: send } = useSave((change: Parameters<typeof sent>[0]) => whileLoading(sent(change)))
  return {
    send,
    save: (fields: Omit<CustomerChange, 'customerIds'>) => send(customerIds => updateCustomer({ ...fields, customerIds })),
  }
}
