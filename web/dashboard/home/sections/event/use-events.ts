import { computed, shallowRef, watch } from 'vue'
import { getEventCount } from '@/core/calls/figures'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { getUsedEventTypes } from '@/salon/follow-up-kinds/event-types'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { groupStaffByPosition } from '../../../staff-by-position'
import { defaultConfig } from '../../default-config'
import { onRefresh } from '../refresh'
import { buildTiles, type EventTile } from './event-tiles'

export interface EventProps {
  user: SignedInUser
  shopId?: Id
  config?: DashboardConfig
}

/** Loads how many unfinished events of each kind there are. The caller sets `selection` to the chosen shop and employees. */
export function useEvents(props: EventProps) {
  const selection = shallowRef<ShopBarSelection>()
  const { answer, failure, loadUnlessRunning } = useLatest(
    async (query: Parameters<typeof getEventCount>[0]) => buildTiles(contentOf(await getEventCount(query)) ?? {}),
    {
      of: ['event', 'customer'],
      shops: ({ shopId }) => shopId,
    },
  )

  function reloadEventCounts() {
    if (!selection.value) return
    const { shop, department, user } = selection.value
    const staff = groupStaffByPosition(user, props.user)
    return loadUnlessRunning({ shopId: shop.map(({ id }) => id).join(), departments: department[0]?.no, ...staff })
  }
  watch(selection, reloadEventCounts)
  onRefresh('update', reloadEventCounts)

  const tiles = computed(() => {
    const { dashboardEvent = {} } = props.config ?? defaultConfig()
    const inUse = getUsedEventTypes().map(({ key }) => key)
    return (answer.value ?? buildTiles({})).filter(({ key }) => dashboardEvent[key] && inUse.includes(key))
  })
  const isKnown = computed(() => !!answer.value)

  const paramsOf = (tile: EventTile) => ({ ...selection.value, ...tile, status: '1' })

  return { failure, reloadEventCounts, selection, tiles, isKnown, paramsOf }
}
