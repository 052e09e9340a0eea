import { getNow } from '@/core/format/clock'
import { dayjs } from '@/core/format/salon-time'
import { getCustomerDetail } from '@/core/calls/customers'
import { useModel } from '@/core/metadata/use-model'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { router } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { findBookableBeautician } from '@/salon/booking/bookable-beautician'
import type { TodoResult } from './use-todo-panel'

/**
 * Opens the form for a booking of the to-do's customer. Calls `onBooked` with the new booking as it is stored with the to-do. `loaded` is the
 * customer's complete record, if it is already known.
 */
export async function createBookingForTodo(
  { customerId, shopId: todoShopId }: CustomerAction,
  loaded: Customer | undefined,
  onBooked: (result: TodoResult) => unknown,
) {
  const customer = loaded ?? (await showFailure(whileLoading(getCustomerDetail({ id: customerId, modules: 'propertys' }).then(contentOf))))
  if (!customer) return
  const { shopId = todoShopId } = customer
  const user = findBookableBeautician(customer, useModel('user').value) ?? {}
  const start = dayjs(getNow()).add(1, 'day').startOf('day').hour(11)
  const span = { startTime: start.valueOf(), endTime: start.add(30, 'minute').valueOf(), shopId }
  const closed: Promise<unknown> = router.ask('createAppointment', {
    customer,
    shopId,
    addApointparams: {
      appointment: { ...span, user },
      ...span,
      async onBooked({ id, ...reservation }) {
        // Waits until the form has closed. Otherwise, the request that `onBooked` sends would count as a request of the form, and wouldn't
        // be repeated after a lost response.
        await closed
        onBooked({ type: 'RESERVATION', relatedId: id, ext: { reservation } })
      },
    },
  })
  await closed
}
