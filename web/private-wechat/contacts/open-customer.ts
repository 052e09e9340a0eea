import { confirm } from '@/core/back/modal'
import type { Customer } from '@/core/records/customer'
import { router } from '@/core/services'

/** Opens the customer that a contact is, or offers to say who she is. */
export async function openCustomer({ customer }: { customer?: Customer | null }, bind: () => unknown) {
  if (customer?.id) return router.push({ name: 'memberDetail', params: { customerMessage: { id: customer.id } } })
  if (await confirm({ title: '确认提示', content: '暂未绑定顾客档案，是否要进行绑定？' })) bind()
}
