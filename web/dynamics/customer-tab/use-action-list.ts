import { computed, ref, shallowRef } from 'vue'
import { dayOf } from '@/kit/date-picker/calendar'
import { getActionList } from '../calls/dynamics'
import { getNow } from '@/core/format/clock'
import { periodOf } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { CustomerDetail } from '@/core/records/customer'
import type { ActionListPage, ListedAction } from '@/core/records/dynamics'
import { useRows } from '@/kit/requests/use-rows'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import { todoTypeName } from '@/salon/follow-up-kinds/todo-type'
import { useDayPanel } from '../day-records/use-day-panel'

/** The states by which the list can be filtered, with the server's names. For their colours, see `../day-records/states.ts`. */
export const listStates = { unfinished: '未完成', finished: '已完成', expired: '已过期' } as const
export type ListState = keyof typeof listStates
const initialStates: ListState[] = ['finished']
/** The longest period that the user can choose, in days. */
const longestRange = 180

/** Converts a row of the list to the format of actions by day, with the customer and shop, which the list leaves out. */
const toAction = ({ status, remark, customer: _, ...action }: ListedAction, { id, shopId }: CustomerDetail): CustomerAction => ({
  ...action,
  remark: remark ? [remark] : [],
  actionStatus: status === listStates.finished ? 'FINISHED' : 'UNFINISHED',
  customerId: id,
  shopId,
})

/**
 * A customer's to-dos, visits, purchases and bookings in a range of days, filtered by state. Starts with the finished ones of this
 * month.
 */
export function useActionList(customer: () => CustomerDetail) {
  const states = ref<ListState[]>([...initialStates])
  const range = useDateRange(() => void list.load(), { maxDays: longestRange })
  const { start, end } = periodOf('month', getNow())
  range.setRange(start, end)

  const query = computed(() => ({
    customerId: customer().id,
    shopId: customer().shopId,
    actionStatusList: states.value.join() || undefined,
    startTs: range.startTime.value,
    endTs: range.endTime.value,
  }))
  /** The number of records of each type, with the query for which the server has counted them. They aren't shown for another query. */
  const counted = shallowRef<{ query: object; types: ActionListPage['typeNumList'] }>()

  const list = useRows(
    async page => {
      const asked = query.value
      const { content, ...reply } = await getActionList({ ...asked, ...page, optType: 'list' })
      if (content) counted.value = { query: asked, types: content.typeNumList }
      return { ...reply, content: content?.data.map(row => toAction(row, customer())) }
    },
    { of: ['action', 'bill', 'booking', 'review'], shops: () => customer().shopId },
  )

  const days = computed(() => {
    const found = new Map<string, CustomerAction[]>()
    for (const action of list.rows.value) {
      const day = dayOf(action.actionTime)
      found.set(day, [...(found.get(day) ?? []), action])
    }
    return [...found]
  })

  const openedId = ref(0)
  const { isOpen, panel, open } = useDayPanel(() => list.rows.value.filter(({ id }) => id === openedId.value))

  return {
    ...list,
    range,
    isThisMonth: computed(() => range.startTime.value === start && range.endTime.value === end),
    states,
    days,
    counts: computed(() =>
      (counted.value?.query === query.value ? counted.value.types : []).map(({ type, num }) => ({
        type,
        text: `${todoTypeName({ type })} ${num}次`,
      })),
    ),
    /** Lists only records in the given states. Without states, lists all records. */
    filter(chosen: ListState[]) {
      states.value = chosen
      void list.load()
    },
    isOpen,
    panel,
    openAction(action: CustomerAction) {
      openedId.value = action.id
      open(customer(), dayOf(action.actionTime), [action])
    },
  }
}
