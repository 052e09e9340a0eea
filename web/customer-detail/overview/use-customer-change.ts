import { updateCustomer } from '@/core/calls/customers'
import type { CustomerDetail } from '@/core/records/customer'
import type { CustomerChange } from '@/core/records/customer-lists'
import type { Id, Reply } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading, whileSaving } from '@/kit/requests/while-loading'
import { openModals } from '@/runtime/dialogs'
import { rememberPlace } from '@/runtime/layers'
import { untilReplaced } from './until-replaced'

/**
 * Returns functions that save changes to a customer: `save(fields)` for fields of the record, `send(customerIds => …)` for any other
 * request. Both show the loading indicator until the page has the new data, show an error if the change fails, and return whether it was
 * saved. Check `isStillThere` before confirming a change with a message: by then, the user may see another page or editor, or a question that
 * the message would cover.
 */
export function useCustomerChange(customer: () => Partial<CustomerDetail>) {
  let isPlaceOpen = () => true
  const { save: send } = useSave(
    (change: (customerIds: Id[]) => Promise<Reply>) => {
      isPlaceOpen = rememberPlace()
      return whileSaving(change([customer().id!]))
    },
    // Shows the loading indicator only if the user is still in the editor, because the indicator would otherwise cover something else.
    () => isPlaceOpen() && whileLoading(untilReplaced(customer)).catch(() => undefined),
  )
  return {
    isStillThere: () => isPlaceOpen() && !openModals().length,
    send,
    save: (fields: Omit<CustomerChange, 'customerIds'>) => send(customerIds => updateCustomer({ ...fields, customerIds })),
  }
}
