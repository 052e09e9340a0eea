import { computed } from 'vue'
import { getTodoList, type TodoRow } from '@/core/calls/todos'
import { getNow } from '@/core/format/clock'
import { dayStart, daysAgo, formatTime } from '@/core/format/dates'
import { isAdviser, isShopOwner } from '@/core/metadata/roles'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { groupByDay } from '../group-by-day'
import { todoParams } from './todo-params'

export interface TodoPageParams {
  shopId?: Id
  /** Number of the employee, or "-1" for all employees of the shop. */
  userNo?: string
  /** The server's code for a period, such as "TODAY". Finished to-dos are then also listed. By default, all days from today on. */
  actionTime?: string
  /** When the notification that opens the page was sent. The page then shows the to-dos of that day instead of today's. */
  sendTime?: EpochMs
}

/**
 * Converts the page's parameters to a query for to-dos. With `sendTime`, the day of `sendTime` counts as today, and later days are left
 * out.
 */
export function toTodoQuery({ shopId, userNo, actionTime, sendTime }: TodoPageParams, role = metadata.getMuser().managerRole) {
  const isOne = userNo !== '-1' && !!userNo
  const field = isAdviser(role) ? 'adviserNos' : isShopOwner(role) ? undefined : 'beauticianNos'
  return {
    shopIds: shopId && String(shopId),
    userNos: userNo,
    actionTime: actionTime || 'TODAY_AFTER',
    beforDate: sendTime ? dayStart(sendTime) : undefined,
    orderSorts: 'asc',
    orderCloums: 'a.ACTION_TIME',
    // If a period is given, the list also contains finished to-dos.
    notNeedStatus: !!actionTime,
    ...(isOne && field && { [field]: userNo }),
  }
}

/**
 * Loads the to-dos of a shop or an employee. `entries` contains the to-dos by day; the first one of each day has the day as its heading.
 */
export function useTodoList(params: TodoPageParams) {
  const user = metadata.getMuser()
  const query = toTodoQuery({ ...todoParams(user, user.shopId), ...params })
  const list = useRows<TodoRow>(page => getTodoList({ ...query, ...page }), { of: ['action', 'customer'], shops: () => query.shopIds })
  const isToday = ({ actionTime }: TodoRow) => !daysAgo(actionTime, getNow())

  return {
    ...list,
    entries: computed(() =>
      groupByDay(list.rows.value, ({ actionTime }) => formatTime(actionTime)).flatMap(({ day, list }) =>
        list.map((todo, place) => ({ todo, heading: place ? undefined : day, isLast: place === list.length - 1 })),
      ),
    ),
    todaysOthers: (todo: TodoRow) => list.rows.value.filter(each => each.id !== todo.id && isToday(each)),
  }
}
