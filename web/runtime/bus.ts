/** The payload of each event. Modules add their events with `declare module`. */
export interface BusEvents {}

type Listener<Payload> = (payload: Payload) => void

const listeners = new Map<string, Set<Listener<never>>>()

/**
 * The app's event bus. `off` without a listener removes all listeners of an event. If a listener throws an error, the other listeners are
 * still called.
 */
export const bus = {
  on<Name extends keyof BusEvents>(name: Name, listener: Listener<BusEvents[Name]>) {
    const set = listeners.get(name) ?? new Set()
    listeners.set(name, set.add(listener))
    return () => bus.off(name, listener)
  },
  off<Name extends keyof BusEvents>(name: Name, listener?: Listener<BusEvents[Name]>) {
    if (listener) listeners.get(name)?.delete(listener)
    else listeners.delete(name)
  },
  emit<Name extends keyof BusEvents>(name: Name, payload?: BusEvents[Name]) {
    for (const listener of [...(listeners.get(name) ?? [])]) {
      try {
        listener(payload as never)
      } catch (error) {
        console.error(error)
      }
    }
  },
}
