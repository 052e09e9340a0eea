import { computed, ref, shallowRef } from 'vue'
import { dayStart } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { Id } from '@/core/wire'

export const refusals = {
  past: '过去时间不可新增事项！',
  invalidCustomer: '顾客已被设置无效客，无法新增事项，请恢复无效客再试',
}

interface OpenedDay {
  customer: Customer
  /** Date of the opened day, such as "2026/12/24". */
  day: string
  /** The to-dos as they were when the panel opened. Their order stays the same when they are finished. */
  actions: readonly CustomerAction[]
}

/**
 * The panel with a customer's actions of a day. If `open` is called without actions, the panel shows the form for a new to-do. `find`
 * returns a day's latest actions, and `panel` contains the panel's props.
 */
export function useDayPanel(find: (customerId: Id, day: string) => readonly CustomerAction[]) {
  const isOpen = ref(false)
  const opened = shallowRef<OpenedDay>()

  function open(customer: Customer, day: string, actions: readonly CustomerAction[]) {
    opened.value = { customer, day, actions }
    isOpen.value = true
  }

  const todos = computed(() => {
    if (!opened.value?.actions.length) return undefined
    const { customer, day, actions } = opened.value
    const order = actions.map(({ id }) => id)
    const placeOf = ({ id }: CustomerAction) => (order.includes(id) ? order.indexOf(id) : order.length)
    const found = find(customer.id, day)
    // A finished to-do may no longer match the filter of its list. The panel still shows it.
    return [...(found.length ? found : actions)].sort((a, b) => placeOf(a) - placeOf(b))
  })

  const panel = computed(() => ({
    customer: opened.value?.customer,
    shopId: opened.value?.customer.shopId,
    day: opened.value && dayStart(opened.value.day),
    todos: todos.value,
    hidesAdding: opened.value?.customer.isInvalid === 'Y',
  }))
  return { isOpen, panel, open }
}
