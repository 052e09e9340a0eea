import { computed, ref, shallowRef } from 'vue'
import { dayStart } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { Id } from '@/core/wire'

interface OpenedDay {
  customer: Customer
  /** Such as "2026/12/24". */
  day: string
  /** The order in which the panel lists its to-dos. It stays the same when they are finished. */
  order: Id[]
}

/** The props of the panel with a customer's actions of a day. Without actions, it opens with the form for a new to-do. */
export function useDayPanel(find: (customerId: Id, day: string) => readonly CustomerAction[]) {
  const isOpen = ref(false)
  const opened = shallowRef<OpenedDay>()

  function open(customer: Customer, day: string, actions: readonly CustomerAction[]) {
    opened.value = { customer, day, order: actions.map(({ id }) => id) }
    isOpen.value = true
  }

  const todos = computed(() => {
    if (!opened.value?.order.length) return undefined
    const { customer, day, order } = opened.value
    const placeOf = ({ id }: CustomerAction) => (order.includes(id) ? order.indexOf(id) : order.length)
    return [...find(customer.id, day)].sort((a, b) => placeOf(a) - placeOf(b))
  })

  const panel = computed(() => ({
    customer: opened.value?.customer,
    shopId: opened.value?.customer.shopId ?? -1,
    day: opened.value && dayStart(opened.value.day),
    todos: todos.value,
  }))
  return { isOpen, panel, open }
}
