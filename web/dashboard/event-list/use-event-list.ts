import { computed, ref, shallowRef } from 'vue'
import { getEventList, type EventListQuery, type ListedEvent } from '@/core/calls/events'
import { metadata } from '@/core/services'
import { useRows } from '@/kit/cures/use-rows'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { useFinishedNotice } from './finished-notice'
import { kindsOfList } from './kinds'

/** What the home page hands over: whose events of which kind. */
export interface EventPageParams extends Partial<ShopBarSelection> {
  /** "1" to "6": the kind. */
  module: string
  label?: string
  /** "2" for those that are finished. */
  status?: string
}

/** Staff travel by their ids here, each in her position; without a choice she sees her own. */
function staffOf(chosen: ShopBarSelection['user'] = []) {
  const { id, managerRole } = metadata.getMuser()
  const people = chosen.length
    ? chosen.map(each => ({ id: each.userId ?? each.id, roles: [each.positionNo, (each as { managerRole?: string }).managerRole] }))
    : [{ id, roles: [managerRole] }]
  /** Who is both counts as an adviser. */
  const roleOf = ({ roles }: (typeof people)[number]) => ['FIRST', 'SECOND'].find(role => roles.some(each => each === role))
  const idsOf = (role: string) => people.filter(each => roleOf(each) === role).map(each => each.id).join() || undefined
  return { adviserNos: idsOf('FIRST'), beauticianNos: idsOf('SECOND') }
}

/** The events of one kind, those to be dealt with or those that are finished. */
export function useEventList({ module, status = '1', shop, department, user }: EventPageParams) {
  const isDone = status === '2'
  const kind = kindsOfList[module] ?? kindsOfList[1]!
  const shopId = shop?.[0]?.id
  const staff = staffOf(user)
  const order = shallowRef<Pick<EventListQuery, 'orderCloums' | 'orderSorts'>>(kind.sorts[0]!)
  const query = () => ({ type: kind.type, shopId, departments: department?.[0]?.no, ...staff })

  const list = useRows<ListedEvent>(page => {
    const { orderCloums, orderSorts } = order.value
    return getEventList({ ...query(), status: isDone ? 'Y' : 'N', orderCloums, orderSorts, ...page })
  })
  const notice = useFinishedNotice(kind.type)
  if (kind.finished && !isDone) void notice.ask({ shopId, ...staff })

  const opened = ref<ListedEvent>()
  return {
    ...list,
    kind, isDone, shopId, notice, opened,
    events: computed(() => list.rows.value.filter(({ customerSnapshot }) => customerSnapshot)),
    sortBy(place: number) {
      const sort = kind.sorts[place]
      if (!sort) return
      order.value = sort
      void list.reload()
    },
    open(event: ListedEvent) {
      opened.value = event
      list.rows.value = list.rows.value.map(each => (each.id === event.id ? { ...each, isRead: 'Y' } : each))
    },
  }
}
