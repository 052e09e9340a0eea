import { computed } from 'vue'
import { overseesStaff } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import type { Id } from '@/core/wire'
import type { FunctionEntry } from '../catalogue/functions'
import { usageLists, type UsageRecord } from '../catalogue/own-lists'
import { useBadges } from '../catalogue/use-badges'
import { mostHomeApps, useFunctions } from '../catalogue/use-functions'
import { onRefresh } from '../sections/refresh'

export interface WorkSpaceProps {
  user: SignedInUser
  /** The shop of the home page, -1 while there is none. */
  shopId: Id
  config?: DashboardConfig
}

/** A function is suggested for the home page after this many uses in three days. */
const often = 5

/** The functions on the home page, and the suggested one. */
export function useWorkSpace(props: WorkSpaceProps) {
  const { groups, offered, homeApps, saveHomeApps } = useFunctions(props)
  const userId = () => props.user.id ?? 0

  /** Beauticians who can't be booked have no bookings. */
  const hasBookings = () => overseesStaff(props.user.managerRole) || props.user.isReservation !== 'N'
  const shown = computed(() => homeApps.value.filter(({ key }) => key !== 'reservation' || hasBookings()))

  const { badges, countAgain } = useBadges(props, key => shown.value.some(entry => entry.key === key))
  onRefresh('update', countAgain)

  const suggestion = computed(() => {
    const isWorthIt = ({ key, times, hasClose }: UsageRecord) =>
      !hasClose && times.length >= often && offered.value.has(key) && !homeApps.value.some(entry => entry.key === key)
    return offered.value.get(usageLists.read(userId()).find(isWorthIt)?.key ?? '')
  })

  /** Returns `false` if the home page is full. */
  function add({ key }: FunctionEntry) {
    if (homeApps.value.length >= mostHomeApps) return false
    saveHomeApps([...homeApps.value.map(entry => entry.key), key])
    return true
  }

  const replace = (old: FunctionEntry, { key }: FunctionEntry) =>
    saveHomeApps(homeApps.value.map(entry => (entry.key === old.key ? key : entry.key)))

  function dismiss({ key }: FunctionEntry) {
    const records = usageLists.read(userId())
    usageLists.write(userId(), records.map(record => (record.key === key ? { ...record, hasClose: true } : record)))
  }

  return { groups, shown, badges, suggestion, add, replace, dismiss }
}
