import { onActivated, onBeforeUnmount, onDeactivated, onMounted } from 'vue'
import { bus } from '@/runtime/bus'

/** In the order in which the sections of the home page are told to load anew; the settings popup hears the last. */
const refreshes = ['updateWxworkSection', 'updatePush', 'updateKpi', 'updateTodo', 'updateAudit', 'update'] as const
export type Refresh = (typeof refreshes)[number]

declare module '@/runtime/bus' {
  interface BusEvents extends Record<Refresh, undefined> {}
}

export const refreshSections = () => refreshes.forEach(name => bus.emit(name))

/** Loads when the home page refreshes its sections. Only the newest section of a kind answers. */
export function onRefresh(name: Refresh, load: () => unknown) {
  const listen = () => {
    bus.off(name)
    bus.on(name, load)
  }
  const stop = () => bus.off(name, load)
  onMounted(listen)
  onActivated(listen)
  onDeactivated(stop)
  onBeforeUnmount(stop)
}
