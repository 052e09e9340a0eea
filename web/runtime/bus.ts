/** Events of the whole app and what they carry. Each module declares its own by augmenting this. */
export interface BusEvents {}

type Listener<Payload> = (payload: Payload) => void

const listeners = new Map<string, Set<Listener<never>>>()

/** What happens in one place of the app and matters in another. A listener that fails doesn't keep the others from hearing. */
export const bus = {
  /** Returns the function that stops listening. */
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
