import { onBeforeUnmount } from 'vue'
import { bus } from '@/runtime/bus'

/** Events that make a section of the home page reload, in the order in which they are sent. */
const refreshes = ['updateWxworkSection', 'updatePush', 'updateKpi', 'updateAudit', 'update'] as const
type Refresh = (typeof refreshes)[number]

declare module '@/runtime/bus' {
  interface BusEvents extends Record<Refresh, undefined> {}
}

export const refreshSections = () => refreshes.forEach(name => bus.emit(name))

export const onRefresh = (name: Refresh, load: () => unknown) => onBeforeUnmount(bus.on(name, load))
