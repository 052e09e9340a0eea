import { computed, ref, shallowRef } from 'vue'
import { getEventList, type EventListQuery, type ListedEvent } from '@/core/calls/events'
import { metadata } from '@/core/services'
import { useRows } from '@/kit/requests/use-rows'
import { eventKinds } from '@/salon/follow-up-kinds/event-kinds'
import { eventTypes } from '@/salon/follow-up-kinds/event-types'
import type { SelectionParams } from '@/salon/shop-bar/selection-params'
import { groupStaffByPosition } from '../staff-by-position'
import { useFinishedNotice } from './finished-notice'

export interface EventPageParams extends SelectionParams {
  /** Number of the kind of events, "1" to "6". */
  module: string
  label?: string
  /** "2" shows finished events, "1" unfinished ones. */
  status?: string
}

export function useEventList({ module, status = '1', shop, department, user }: EventPageParams) {
  const isDone = status === '2'
  const { type } = eventTypes.find(each => each.module === module) ?? eventTypes[0]!
  const kind = eventKinds[type]
  const shopId = shop?.[0]?.id
  const staff = groupStaffByPosition(user, metadata.getMuser())
  const order = shallowRef<Pick<EventListQuery, 'orderCloums' | 'orderSorts'>>(kind.sorts[0]!)
  const query = () => ({ type, shopId, departments: department?.[0]?.no, ...staff })

  const list = useRows<ListedEvent>(
    page => {
      const { orderCloums, orderSorts } = order.value
      return getEventList({ ...query(), status: isDone ? 'Y' : 'N', orderCloums, orderSorts, ...page })
    },
    { of: ['event', 'customer'], shops: () => shopId },
  )
  const notice = useFinishedNotice(type, { shopId, ...staff })
  if (kind.finishedNotice && !isDone) void notice.load()

  const opened = ref<ListedEvent>()
  return {
    ...list,
    kind,
    isDone,
    shopId,
    notice,
    opened,
    events: computed(() => list.rows.value.filter(({ customerSnapshot }) => customerSnapshot)),
    /** `place` is the index of the chosen menu entry, or -1 if the user has closed the menu. */
    sortBy(place: number) {
      const sort = kind.sorts[place]
      if (!sort) return
      order.value = sort
      void list.load()
    },
    open(event: ListedEvent) {
      opened.value = event
      // Marks the event as read in the list. The server does the same when the event's detail is loaded.
      list.rows.value = list.rows.value.map(each => (each.id === event.id ? { ...each, isRead: 'Y' } : each))
    },
  }
}
