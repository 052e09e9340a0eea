import { computed } from 'vue'
import { overseesStaff } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import type { Id } from '@/core/wire'
import type { FunctionEntry } from '../../tiles/functions'
import { maxHomeTiles, suggestAfter } from '../../tiles/home-tiles'
import { usageLists, type UsageRecord } from '../../tiles/own-lists'
import { useBadges } from '../../tiles/use-badges'
import { useTiles } from '../../tiles/use-tiles'
import { onRefresh } from '../sections/refresh'

export interface WorkSpaceProps {
  user: SignedInUser
  shopId?: Id
  config?: DashboardConfig
}

/** Returns the tiles on the home page. If the user often opens another tile, this is returned as `suggestion`. */
export function useWorkSpace(props: WorkSpaceProps) {
  const { groups, offered, homeTiles, saveHomeTiles } = useTiles(props)
  const userId = () => props.user.id ?? 0

  const hasBookings = () => overseesStaff(props.user.managerRole) || props.user.isReservation !== 'N'
  const shown = computed(() => homeTiles.value.filter(({ key }) => key !== 'reservation' || hasBookings()))

  const { badges, reloadBadges } = useBadges(props, key => shown.value.some(entry => entry.key === key))
  onRefresh('update', reloadBadges)

  const suggestion = computed(() => {
    const isWorthIt = ({ key, times, hasClose }: UsageRecord) =>
      !hasClose && times.length >= suggestAfter.times && offered.value.has(key) && !homeTiles.value.some(entry => entry.key === key)
    return offered.value.get(usageLists.read(userId()).find(isWorthIt)?.key ?? '')
  })

  function addTile({ key }: FunctionEntry) {
    if (homeTiles.value.length >= maxHomeTiles) return false
    saveHomeTiles([...homeTiles.value.map(entry => entry.key), key])
    return true
  }

  const replaceTile = (old: FunctionEntry, { key }: FunctionEntry) =>
    saveHomeTiles(homeTiles.value.map(entry => (entry.key === old.key ? key : entry.key)))

  function dismissSuggestion({ key }: FunctionEntry) {
    const records = usageLists.read(userId())
    usageLists.write(
      userId(),
      records.map(record => (record.key === key ? { ...record, hasClose: true } : record)),
    )
  }

  return { groups, shown, badges, suggestion, addTile, replaceTile, dismissSuggestion }
}
