/** The app's events and their payloads. Each module adds its own to this interface. */
export interface BusEvents {}

type Listener<Payload> = (payload: Payload) => void

const listeners = new Map<string, Set<Listener<never>>>()

/** The app's event bus. If a listener throws, the others are still called. */
export const bus = {
  /** Returns a function that removes the listener. */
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
