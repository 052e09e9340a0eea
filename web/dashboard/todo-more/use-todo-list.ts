import { computed } from 'vue'
import { getTodoList, type TodoRow } from '@/core/calls/actions'
import { dayStart, daysAgo, formatTime, type Time } from '@/core/format/dates'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/cures/use-rows'

export interface TodoPageParams {
  shopId?: Id | string
  /** Whose; -1 stands for everybody of the shop. */
  userNo?: string | number
  /** The server's choice of days; without one it is today and what follows. */
  actionTime?: string
  /** Only what is due up to this day. */
  sendTime?: Time
}

/** Whose to-dos, of which days: as an adviser's or a beautician's, by what she works as. */
export function todoQuery({ shopId, userNo, actionTime, sendTime }: TodoPageParams, role = metadata.getMuser().managerRole) {
  const isOne = Number(userNo) !== -1 && !!userNo
  const field = role === 'FIRST' ? 'adviserNos' : role === 'SHOP' ? undefined : 'beauticianNos'
  return {
    shopIds: shopId && String(shopId),
    userNos: userNo === undefined ? undefined : String(userNo),
    actionTime: actionTime || 'TODAY_AFTER',
    beforDate: sendTime ? dayStart(sendTime) : undefined,
    orderSorts: 'asc',
    orderCloums: 'a.ACTION_TIME',
    // A choice of days brings the finished ones along.
    notNeedStatus: !!actionTime,
    ...(isOne && field && { [field]: String(userNo) }),
  }
}

/** To-dos under their days. */
export function groupByDay<Row extends Pick<TodoRow, 'actionTime'>>(rows: readonly Row[]) {
  const days = new Map<string, Row[]>()
  for (const row of rows) {
    const day = formatTime(row.actionTime)
    days.set(day, [...(days.get(day) ?? []), row])
  }
  return [...days].sort(([one], [other]) => (one < other ? -1 : 1)).map(([day, list]) => ({ day, list }))
}

/** What there is to do about customers from today on, day by day. */
export function useTodoList(params: TodoPageParams) {
  const { shopId, no } = metadata.getMuser()
  const query = todoQuery(params.shopId || params.userNo ? params : { ...params, shopId, userNo: no })
  const list = useRows<TodoRow>(page => getTodoList({ ...query, ...page }), { of: 'action' })
  const isToday = ({ actionTime }: TodoRow) => !daysAgo(actionTime, metadata.getTs())

  return {
    ...list,
    days: computed(() => groupByDay(list.rows.value)),
    /** Today's others, which are offered one after the other. */
    othersOf: (todo: TodoRow) => list.rows.value.filter(each => each.id !== todo.id && isToday(each)),
  }
}
