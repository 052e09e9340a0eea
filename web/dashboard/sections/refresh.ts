import { onBeforeUnmount } from 'vue'
import { bus } from '@/runtime/bus'

/** In the order in which the sections of the home page are told to load anew. */
const refreshes = ['updateWxworkSection', 'updatePush', 'updateKpi', 'updateAudit', 'update'] as const
type Refresh = (typeof refreshes)[number]

declare module '@/runtime/bus' {
  interface BusEvents extends Record<Refresh, undefined> {}
}

export const refreshSections = () => refreshes.forEach(name => bus.emit(name))

/** Loads when the home page refreshes its sections. */
export const onRefresh = (name: Refresh, load: () => unknown) => onBeforeUnmount(bus.on(name, load))
