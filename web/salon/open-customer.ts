import type { CustomerPreview } from '@/core/records/customer'
import type { ParamsOf } from '@/core/router/pages'
import { message, router } from '@/core/services'
import type { Id } from '@/core/wire'

/** What the customer's page shows first, such as a tab or a log. */
type Options = Omit<NonNullable<ParamsOf<'memberDetail'>['customerMessage']>, keyof CustomerPreview>

/**
 * Opens a customer's page, and returns whether it was opened. It shows the fields of `customer` until the record has loaded.
 *
 *     openCustomer(booking.customerId, { selectTab: 4 })
 *
 * Lists with customers don't have to be reloaded afterwards, if they use `useRows(…, { of: 'customer' })`.
 */
export async function openCustomer(customer: Id | CustomerPreview | undefined, options?: Options) {
  const preview = typeof customer === 'object' ? customer : { id: customer }
  const { id } = preview
  if (id) return router.push({ name: 'memberDetail', params: { customerMessage: { ...preview, ...options, id } } })
  message.error('用户id不存在！')
  return false
}
