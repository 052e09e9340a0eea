import { updateWeComCustomer } from '@/core/calls/wecom'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/cures/use-save'

/** Links a WeCom contact to a customer: `await link(contact.id, customer.id)`. It shows the result and resolves with whether it worked. */
export function useContactLink() {
  const { save: link, saving: isLinking } = useSave(
    (contactId: Id, qyrCustomerId: Id) => updateWeComCustomer({ qyrCustomerId, optType: 'bind' }, contactId),
    () => message.showToast({ title: '绑定成功', icon: 'success' }),
  )
  return { link, isLinking }
}
