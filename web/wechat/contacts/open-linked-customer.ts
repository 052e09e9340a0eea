import { confirm } from '@/runtime/confirm'
import type { Customer } from '@/core/records/customer'
import { openCustomer } from '@/salon/open-customer'

export async function openLinkedCustomer({ customer }: { customer?: Customer | null }, bind: () => unknown) {
  if (customer?.id) return openCustomer(customer.id)
  if (await confirm({ title: '确认提示', content: '暂未绑定顾客档案，是否要进行绑定？' })) bind()
}
