import { computed } from 'vue'
import { getTodoList, type TodoRow } from '@/core/calls/todos'
import { dayStart, daysAgo, formatTime } from '@/core/format/dates'
import { isAdviser, isShopOwner } from '@/core/metadata/roles'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'

export interface TodoPageParams {
  shopId?: Id
  /** The employee's number, or "-1" for all employees of the shop. */
  userNo?: string
  /** The server's code for a period; by default from today on. */
  actionTime?: string
  /** Only to-dos due up to this day. */
  sendTime?: EpochMs
}

/** The query for to-dos. Which field has the employee's number depends on the user's role. */
export function todoQuery({ shopId, userNo, actionTime, sendTime }: TodoPageParams, role = metadata.getMuser().managerRole) {
  const isOne = userNo !== '-1' && !!userNo
  const field = isAdviser(role) ? 'adviserNos' : isShopOwner(role) ? undefined : 'beauticianNos'
  return {
    shopIds: shopId && String(shopId),
    userNos: userNo,
    actionTime: actionTime || 'TODAY_AFTER',
    beforDate: sendTime ? dayStart(sendTime) : undefined,
    orderSorts: 'asc',
    orderCloums: 'a.ACTION_TIME',
    // A choice of days brings the finished ones along.
    notNeedStatus: !!actionTime,
    ...(isOne && field && { [field]: userNo }),
  }
}

/** Groups to-dos by day. */
export function groupByDay<Row extends Pick<TodoRow, 'actionTime'>>(rows: readonly Row[]) {
  const days = new Map<string, Row[]>()
  for (const row of rows) {
    const day = formatTime(row.actionTime)
    days.set(day, [...(days.get(day) ?? []), row])
  }
  return [...days].sort(([one], [other]) => (one < other ? -1 : 1)).map(([day, list]) => ({ day, list }))
}

/** The to-dos of a shop or an employee, by day. */
export function useTodoList(params: TodoPageParams) {
  const { shopId, no } = metadata.getMuser()
  const query = todoQuery(params.shopId || params.userNo ? params : { ...params, shopId, userNo: no })
  const list = useRows<TodoRow>(page => getTodoList({ ...query, ...page }), { of: 'action' })
  const isToday = ({ actionTime }: TodoRow) => !daysAgo(actionTime, metadata.getTs())

  return {
    ...list,
    days: computed(() => groupByDay(list.rows.value)),
    /** The other to-dos of today, to go on with. */
    othersOf: (todo: TodoRow) => list.rows.value.filter(each => each.id !== todo.id && isToday(each)),
  }
}
